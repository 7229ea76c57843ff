/*
 * Draws one row of a room list from the props it is given: avatar or type icon, title, date,
 * unread counts and, in the two-line layout, a summary of the last message. RoomItem picks the
 * height and the layout from the display mode and works out the summary once, for both the screen
 * and the spoken label. The smaller parts take the whole props object as `room`, and the drawn and
 * the spoken row share one test for whether the room stands out. Pressing and swiping are left to
 * Touchable, which wraps the content.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { AvatarContainer } from '@/containers/Avatar/AvatarContainer';
import { CustomIcon } from '@/containers/CustomIcon';
import { MarkdownPreview } from '@/containers/markdown/MarkdownPreview';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { spokenUnread, UnreadBadge } from '@/containers/UnreadBadge';
import type { ShownCounts } from '@/containers/UnreadBadge/getUnreadStyle';
import type { AccessAttribute, RoomSource } from '@/database/models/values';
import { useStatusAccessibilityLabel } from '@/helpers/roomLabel';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { capitalize } from '@/lib/text';
import { Box } from '@/platform/elements/Box';
import { Words } from '@/platform/elements/Words';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { DisplayMode } from '@/store/enums';
import { ink } from '@/theme/ink';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { formatLastMessage, type SummarizedMessage } from './formatLastMessage';
import { Touchable } from './Touchable';

/**
 * What the list decides for its rows, as opposed to what a room brings along. RoomItemContainer
 * spreads these first and the stored room over them; a row whose room can't be drawn gets by with
 * these, an id, a name and a press handler.
 */
export interface RoomItemLayout {
	/**
	 * Touchable also derives from it how far the row may slide, namely twice this.
	 */
	width: number;
	/** The room is the one open beside the list. */
	isFocused?: boolean;
	showLastMessage?: boolean;
	showAvatar?: boolean;
	/**
	 * Anything but Condensed, unset included, gives the full height and leaves room for two lines.
	 */
	displayMode?: DisplayMode;
	/** Everybody who joins the team joins the room as well. */
	autoJoin?: boolean;
	/**
	 * Touchable takes unset as true.
	 */
	swipeEnabled?: boolean;
	/** The signed-in user's. */
	username?: string;
	/** People are called by their full names. */
	useRealName?: boolean;
}

/**
 * The room's fields are optional because a row must still draw from little more than an id and a
 * name, as it does when its room has failed.
 */
export interface RoomItemProps extends RoomItemLayout, ShownCounts {
	rid?: string;
	/** The room's type letter. */
	type?: string;
	/** The room that a discussion belongs to. */
	prid?: string | null;
	name?: string;
	/** The name whose avatar shows. */
	avatar?: string;
	/** The other person of a direct message between two. */
	userId?: string | null;
	isGroupChat?: boolean;
	teamMain?: boolean | null;
	/** A presence that stays as it is. Null follows the other person's. */
	status?: string | null;
	/**
	 * Undefined for rooms other than omnichannel ones when the props come from describeRoom.
	 */
	sourceType?: RoomSource | null;
	abacAttributes?: readonly AccessAttribute[] | null;
	/** The time of the last activity, ready to be read, and as it is spoken. */
	date?: string;
	accessibilityDate?: string;
	lastMessage?: SummarizedMessage | null;
	/** Something in there is new to the user. */
	alert?: unknown;
	favorite?: boolean;
	/**
	 * Picks the swipe button, flag or check. The bold look doesn't depend on it but on alert.
	 */
	isRead?: boolean;
	isInvited?: boolean;
	onPress?: () => void;
	onLongPress?: () => void;
	testID?: string;
}

/** One room in a list of rooms. */
export function RoomItem(props: RoomItemProps) {
	const { rid = '', type, avatar, width, isFocused, showLastMessage, showAvatar } = props;
	const { rowHeight, rowHeightCondensed } = useResponsiveLayout();
	const { colors } = useTheme();
	const isCondensed = props.displayMode === DisplayMode.Condensed;
	// A condensed row stays at one line even when last messages are on. The summary is still
	// worked out then, so the label speaks it although the row doesn't show it.
	const hasTwoLines = !!showLastMessage && !isCondensed;
	const height = isCondensed ? rowHeightCondensed : rowHeight;
	const summary = formatLastMessage(props);
	const accessibilityLabel = useSpokenLabel(props, summary);
	// The type icon has one place per layout. With an avatar, TwoLines puts it beside the title;
	// without one it takes the avatar's place here, at size 24. OneLine draws its own at 22, so a
	// one-line row without an avatar gets nothing here, or the icon would show twice.
	return (
		<Touchable
			rid={rid}
			isRead={!!props.isRead}
			isFavorite={!!props.favorite}
			isFocused={isFocused}
			swipeEnabled={props.swipeEnabled}
			width={width}
			height={height}
			onPress={props.onPress}
			onLongPress={props.onLongPress}
			accessibilityLabel={accessibilityLabel}
			accessibilityHint={i18n.t('Long_press_for_more_actions')}
			testID={props.testID}
			style={styles.row}
		>
			{showAvatar ? (
				<AvatarContainer text={avatar} type={type} rid={rid} size={isCondensed ? 36 : 48} accessible={false} />
			) : (
				hasTwoLines && <TypeIcon room={props} size={24} />
			)}
			<Box style={[styles.texts, { borderBottomColor: colors.strokeLight }]}>
				{hasTwoLines ? <TwoLines room={props} summary={summary} /> : <OneLine room={props} />}
			</Box>
		</Touchable>
	);
}

/**
 * Puts into one label what the row otherwise tells by icons, colours and letter weight. Spoken
 * counts have precedence; the plain word for unread steps in when spokenUnread yields nothing and
 * the room is highlighted.
 */
function useSpokenLabel(room: RoomItemProps, summary: string): string {
	// The default catches undefined alone. Null survives it and is turned into undefined below: a
	// missing status gives 'offline', null gives undefined, 'busy' stays 'busy'. TypeIcon maps the
	// status in the same way, and the two must agree, or the row would speak of one presence and
	// show another.
	const { name, userId, isGroupChat, status = 'offline', prid, teamMain, type, accessibilityDate } = room;
	const kind = useStatusAccessibilityLabel({
		roomUserId: userId,
		isGroupChat,
		status: status ?? undefined,
		prid,
		teamMain,
		type
	});
	// What is new may be marked by bold letters alone.
	const news = spokenUnread(room) || (isHighlighted(room) && i18n.t('Unread'));
	return joinTexts('sentences', name, kind, accessibilityDate, summary, news);
}

/**
 * The one test behind the bold title, the coloured date, the stronger summary and the spoken word
 * for unread. The alert may be of any type, so it is reduced to a boolean, and hideUnreadStatus
 * overrules it.
 */
const isHighlighted = ({ alert, hideUnreadStatus }: RoomItemProps): boolean => !!alert && !hideUnreadStatus;

interface PartProps {
	room: RoomItemProps;
}

/**
 * Three lines of text share the fixed height in either text size: the title with the date and two
 * of summary or, at a large font scale, the title, one of summary and the date by itself. If one
 * of them grows, another has to give way.
 */
function TwoLines({ room, summary }: PartProps & { summary: string }) {
	const { isLargeFontScale } = useResponsiveLayout();
	const { colors } = useTheme();
	return (
		<>
			<Box style={styles.line}>
				{room.showAvatar && <TypeIcon room={room} />}
				<Title room={room} />
				{room.autoJoin && <Tag name={i18n.t('Auto-join')} testID='auto-join-tag' />}
				{!isLargeFontScale && <UpdatedAt room={room} />}
			</Box>
			<Box style={[styles.line, styles.lastMessage]} testID='room-item-last-message-container'>
				<MarkdownPreview
					msg={summary}
					// All rows have one height, in which a large text's date has a line of its own.
					numberOfLines={isLargeFontScale ? 1 : 2}
					style={[styles.summary, ink(isHighlighted(room) ? colors.fontDefault : colors.fontSecondaryInfo)]}
				/>
				<Unread room={room} />
				{room.isInvited && <InvitationIcon />}
			</Box>
			{isLargeFontScale && <UpdatedAt room={room} />}
		</>
	);
}

/**
 * Shows no summary. The date stands above the unread badge at the end of the line; at a large font
 * scale it moves to a line below while the badge stays.
 */
function OneLine({ room }: PartProps) {
	const { isLargeFontScale } = useResponsiveLayout();
	return (
		<>
			<Box style={styles.line}>
				<TypeIcon room={room} size={22} />
				<Title room={room} />
				{room.autoJoin && <Tag name={i18n.t('Auto-join')} />}
				{room.isInvited && <InvitationIcon />}
				<Box style={styles.lineEnd}>
					{!isLargeFontScale && <UpdatedAt room={room} />}
					<Unread room={room} />
				</Box>
			</Box>
			{isLargeFontScale && <UpdatedAt room={room} />}
		</>
	);
}

/**
 * A set prid wins over the type letter, so a discussion shows as one whatever type of room it is
 * stored as.
 */
const TypeIcon = ({ room, size }: PartProps & { size?: number }) => (
	<RoomTypeIcon
		type={room.prid ? 'discussion' : room.type}
		userId={room.userId}
		isGroupChat={room.isGroupChat}
		status={room.status === undefined ? 'offline' : (room.status ?? undefined)}
		teamMain={room.teamMain}
		sourceType={room.sourceType}
		abacAttributes={room.abacAttributes}
		size={size}
	/>
);

/**
 * Takes the space left in its line, which pushes the tag, date and icons to the end, and is cut
 * off after one line.
 */
function Title({ room }: PartProps) {
	const { colors } = useTheme();
	return (
		<Words
			numberOfLines={1}
			style={[styles.title, isHighlighted(room) && sharedStyles.textSemibold, ink(colors.fontTitlesLabels)]}
		>
			{room.name}
		</Words>
	);
}

/**
 * Later styles win, so the colour and weight of a highlighted room must come after the plain ones.
 * The width limit applies just beside the name; on its own line the date may use the whole width.
 */
function UpdatedAt({ room }: PartProps): ReactNode {
	const { colors } = useTheme();
	const { isLargeFontScale } = useResponsiveLayout();
	// describeRoom gives an empty date for a room without a time of activity.
	if (!room.date) return null;
	return (
		<Words
			numberOfLines={1}
			style={[
				styles.date,
				!isLargeFontScale && styles.besideName,
				ink(colors.fontDefault),
				isHighlighted(room) && [sharedStyles.textSemibold, ink(colors.fontInfo)]
			]}
		>
			{capitalize(room.date)}
		</Words>
	);
}

function Tag({ name, testID }: { name: string; testID?: string }) {
	const { colors } = useTheme();
	return (
		<Box style={[styles.tag, { backgroundColor: colors.strokeLight }]} testID={testID}>
			<Words numberOfLines={1} style={[styles.tagText, ink(colors.fontDefault)]}>
				{name}
			</Words>
		</Box>
	);
}

/**
 * spokenUnread is given the same room, so the badge and the spoken label rest on the same counts.
 */
const Unread = ({ room }: PartProps) => (
	<UnreadBadge
		unread={room.unread}
		userMentions={room.userMentions}
		groupMentions={room.groupMentions}
		tunread={room.tunread}
		tunreadUser={room.tunreadUser}
		tunreadGroup={room.tunreadGroup}
		hideUnreadStatus={room.hideUnreadStatus}
		hideMentionStatus={room.hideMentionStatus}
	/>
);

function InvitationIcon() {
	const { colors } = useTheme();
	return (
		<CustomIcon
			name='mail'
			size={24}
			color={colors.fontInfo}
			role='status'
			accessibilityLabel={i18n.t('Invited')}
			style={styles.invitation}
		/>
	);
}

/**
 * Shared text styles are spread first so that what is set here wins. Sides are named start and end
 * instead of left and right, which lets the row mirror itself in right-to-left layouts.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingStart: 14 },
	texts: {
		flex: 1,
		// Else a long word pushes the badge out of the row.
		minWidth: 0,
		alignSelf: 'stretch',
		justifyContent: 'center',
		paddingVertical: 8,
		paddingEnd: 14,
		borderBottomWidth: hairlineWidth
	},
	line: { flexDirection: 'row', alignItems: 'center' },
	lineEnd: { alignItems: 'flex-end', gap: 4 },
	lastMessage: { alignItems: 'flex-start', marginTop: 2 },
	title: { ...sharedStyles.textMedium, flex: 1, fontSize: 17, marginEnd: 4 },
	summary: { ...sharedStyles.textRegular, flex: 1, minWidth: 0, fontSize: 14, lineHeight: 18 },
	date: { ...sharedStyles.textRegular, fontSize: 13 },
	// Some languages have weekdays as long as names.
	besideName: { maxWidth: 110 },
	// The room's name matters more.
	tag: { maxWidth: '40%', borderRadius: 4, marginEnd: 4, paddingHorizontal: 4, paddingVertical: 2 },
	invitation: { marginEnd: 4 },
	tagText: { ...sharedStyles.textSemibold, fontSize: 13 }
});
