import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AvatarContainer } from '@/containers/Avatar/AvatarContainer';
import { CustomIcon } from '@/containers/CustomIcon';
import { MarkdownPreview } from '@/containers/markdown/MarkdownPreview';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { UnreadBadge } from '@/containers/UnreadBadge';
import { useStatusAccessibilityLabel } from '@/helpers/roomLabel';
import i18n from '@/i18n';
import { capitalize } from '@/lib/text';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { DisplayMode } from '@/store/enums';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { RoomRow } from './roomRow';
import { Touchable } from './Touchable';

export interface RoomItemLayout {
	width: number;
	/** The room is the one open beside the list. */
	isFocused?: boolean;
	showLastMessage?: boolean;
	showAvatar?: boolean;
	displayMode?: DisplayMode;
	/** Everybody who joins the team joins the room as well. */
	autoJoin?: boolean;
	swipeEnabled?: boolean;
}

interface RoomItemProps extends RoomItemLayout {
	room: RoomRow;
	onPress?: () => void;
	onLongPress?: () => void;
}

/** One room in a list of rooms. */
export function RoomItem({ room, onPress, onLongPress, ...layout }: RoomItemProps) {
	const { width, isFocused, swipeEnabled, showLastMessage, showAvatar, displayMode, autoJoin } = layout;
	const { rowHeight, rowHeightCondensed } = useResponsiveLayout();
	const { colors } = useTheme();
	const isCondensed = displayMode === DisplayMode.Condensed;
	const hasTwoLines = !!showLastMessage && !isCondensed;
	const height = isCondensed ? rowHeightCondensed : rowHeight;
	const accessibilityLabel = useSpokenLabel(room);
	return (
		<Touchable
			rid={room.rid}
			isRead={room.isRead}
			isFavorite={room.isFavorite}
			isFocused={isFocused}
			swipeEnabled={swipeEnabled}
			width={width}
			height={height}
			onPress={onPress}
			onLongPress={onLongPress}
			accessibilityLabel={accessibilityLabel}
			accessibilityHint={i18n.t('Long_press_for_more_actions')}
			testID={`rooms-list-view-item-${room.name}`}
		>
			<View style={[styles.row, { height }]}>
				{showAvatar ? (
					<AvatarContainer
						text={room.avatar}
						type={room.type}
						rid={room.rid}
						size={isCondensed ? 36 : 48}
						accessible={false}
					/>
				) : (
					hasTwoLines && <TypeIcon room={room} size={24} />
				)}
				<View style={[styles.texts, { borderBottomColor: colors.strokeLight }]}>
					{hasTwoLines ? (
						<TwoLines room={room} showsIcon={showAvatar} autoJoin={autoJoin} />
					) : (
						<OneLine room={room} autoJoin={autoJoin} />
					)}
				</View>
			</View>
		</Touchable>
	);
}

function useSpokenLabel({
	name,
	accessibilityDate,
	summary,
	userId,
	isGroupChat,
	status,
	prid,
	teamMain,
	type
}: RoomRow) {
	const kind = useStatusAccessibilityLabel({ roomUserId: userId, isGroupChat, status, prid, teamMain, type });
	return [name, kind, accessibilityDate, summary].join('. ');
}

interface LinesProps {
	room: RoomRow;
	autoJoin?: boolean;
}

function TwoLines({ room, showsIcon, autoJoin }: LinesProps & { showsIcon?: boolean }) {
	const { isLargeFontScale } = useResponsiveLayout();
	const { colors } = useTheme();
	return (
		<>
			<View style={styles.line}>
				{showsIcon && <TypeIcon room={room} />}
				<Title room={room} />
				{autoJoin && <Tag name={i18n.t('Auto-join')} testID='auto-join-tag' />}
				{!isLargeFontScale && <UpdatedAt room={room} />}
			</View>
			<View style={[styles.line, styles.lastMessage]} testID='room-item-last-message-container'>
				<MarkdownPreview
					msg={room.summary}
					numberOfLines={2}
					style={[styles.summary, { color: room.isHighlighted ? colors.fontDefault : colors.fontSecondaryInfo }]}
				/>
				<Unread room={room} />
				{room.isInvited && <InvitationIcon />}
			</View>
			{isLargeFontScale && <UpdatedAt room={room} />}
		</>
	);
}

function OneLine({ room, autoJoin }: LinesProps) {
	const { isLargeFontScale } = useResponsiveLayout();
	return (
		<>
			<View style={styles.line}>
				<TypeIcon room={room} size={22} />
				<Title room={room} />
				{autoJoin && <Tag name={i18n.t('Auto-join')} />}
				{room.isInvited && <InvitationIcon />}
				<View style={styles.lineEnd}>
					{!isLargeFontScale && <UpdatedAt room={room} />}
					<Unread room={room} />
				</View>
			</View>
			{isLargeFontScale && <UpdatedAt room={room} />}
		</>
	);
}

const TypeIcon = ({ room, size }: { room: RoomRow; size?: number }) => (
	<RoomTypeIcon
		type={room.prid ? 'discussion' : room.type}
		userId={room.userId}
		isGroupChat={room.isGroupChat}
		status={room.status}
		teamMain={room.teamMain}
		sourceType={room.sourceType}
		abacAttributes={room.abacAttributes}
		size={size}
	/>
);

function Title({ room }: { room: RoomRow }) {
	const { colors } = useTheme();
	return (
		<Text
			numberOfLines={1}
			style={[styles.title, room.isHighlighted && sharedStyles.textSemibold, { color: colors.fontTitlesLabels }]}
		>
			{room.name}
		</Text>
	);
}

function UpdatedAt({ room }: { room: RoomRow }): ReactNode {
	const { colors } = useTheme();
	if (!room.date) return null;
	return (
		<Text
			numberOfLines={1}
			style={[
				styles.date,
				{ color: colors.fontDefault },
				room.isHighlighted && [sharedStyles.textSemibold, { color: colors.badgeBackgroundLevel2 }]
			]}
		>
			{capitalize(room.date)}
		</Text>
	);
}

function Tag({ name, testID }: { name: string; testID?: string }) {
	const { colors } = useTheme();
	return (
		<View style={[styles.tag, { backgroundColor: colors.strokeLight }]} testID={testID}>
			<Text numberOfLines={1} style={[styles.tagText, { color: colors.fontHint }]}>
				{name}
			</Text>
		</View>
	);
}

const Unread = ({ room }: { room: RoomRow }) => (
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
			color={colors.badgeBackgroundLevel2}
			role='status'
			accessibilityLabel={i18n.t('Invited')}
		/>
	);
}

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
	tag: { borderRadius: 4, marginEnd: 4, paddingHorizontal: 4, paddingVertical: 2 },
	tagText: { ...sharedStyles.textSemibold, fontSize: 13 }
});
