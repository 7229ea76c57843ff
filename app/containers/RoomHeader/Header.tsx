/*
 * Draws a room's title with a second line below it, and puts both into one label for screen
 * readers. Header works out the scale, the expiry and the label, and hands the two lines plain
 * values, so that their memo can skip redraws. The second line shows who types, a thread's room or
 * the subtitle, in that order. When the user navigates by accessibility means, a new header also
 * asks for the focus.
 */
import { memo, type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { BUTTON_HIT_SLOP } from '@/containers/Header/components/HeaderButton';
import { MarkdownPreview } from '@/containers/markdown';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { formatStatusExpiry } from '@/containers/Status';
import type { AccessAttribute, RoomSource } from '@/database/models/values';
import { useIsAccessibilityNavigationEnabled } from '@/helpers/accessibilityNavigation';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useStatusAccessibilityLabel } from '@/helpers/roomLabel';
import i18n from '@/i18n';
import { endSentence, joinTexts } from '@/i18n/joinTexts';
import { focusForScreenReader } from '@/platform/accessibility';
import { Pressable } from '@/platform/elements/Pressable';
import { SubscriptionType } from '@/store/enums';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface RoomKind {
	/** The room's type letter, also in a thread. */
	type?: string;
	/** The room that a discussion belongs to. */
	prid?: string | null;
	/** The other person of a direct message. */
	roomUserId?: string | null;
	isGroupChat?: boolean;
	teamMain?: boolean | null;
	/** The presence of a customer. */
	status?: string;
	abacAttributes?: readonly AccessAttribute[] | null;
}

interface HeaderProps extends RoomKind {
	title?: string;
	/** The room's topic, or what the other person says of themself. */
	subtitle?: string | null;
	/** The thread that the screen shows, and the name of its room. */
	tmid?: string;
	parentTitle?: string;
	sourceType?: RoomSource | null;
	statusExpiresAt?: string | Date;
	/**
	 * Ignored in a thread, whose second line stays with the name of its room.
	 */
	usersTyping?: readonly string[];
	width: number;
	height: number;
	/** Without it the header leads nowhere. */
	onPress?(): void;
	/** The user has not yet accepted the invitation to the room. */
	disabled?: boolean;
	testID?: string;
}

/** Landscape phones have little height, so two lines there are drawn smaller. */
const LANDSCAPE_SCALE = 0.8;

export function Header(props: HeaderProps) {
	const { title = '', subtitle, tmid, parentTitle, usersTyping = [], onPress, disabled = false } = props;
	const isMasterDetail = useMasterDetail();
	const { fontScale } = useResponsiveLayout();
	// A disabled header doesn't ask for the focus. It may do so once it is enabled.
	const ref = useInitialFocus(!disabled);
	const typing = tmid ? [] : usersTyping;
	// Needs a second line to be worth it: on a phone of 800 by 400 with a subtitle the scale is
	// 0.8, which gives font sizes of 12.8 and 9.6 instead of 16 and 12. Threads and the
	// master-detail layout keep the full size.
	const isSmall = props.width > props.height && !tmid && !isMasterDetail && (typing.length > 0 || !!subtitle);
	const scale = isSmall ? LANDSCAPE_SCALE : 1;
	const expiry = formatStatusExpiry(props.statusExpiresAt);
	const accessibilityLabel = useSpokenLabel(props, expiry);

	// The names go down as one string because memo compares props by identity, and a new array of
	// the same names would redraw the line. In a thread a missing parent title becomes an empty
	// string, since undefined tells the second line that there is no thread.
	const lines = (
		<>
			<TitleLine {...kindOf(props)} sourceType={props.sourceType} tmid={tmid} scale={scale} testID={props.testID}>
				{title}
			</TitleLine>
			<SecondLine
				{...kindOf(props)}
				typing={typing.join('\n')}
				parentTitle={tmid ? (parentTitle ?? '') : undefined}
				subtitle={subtitle}
				hasExpiry={!!expiry}
				scale={scale}
			/>
		</>
	);
	return (
		// What can be pressed is the one stop for a screen reader, else the whole.
		<View
			{...(!onPress && { ref, accessible: true, accessibilityLabel })}
			role='heading'
			style={[styles.container, { minHeight: 36.9 * fontScale, opacity: disabled ? 0.5 : 1 }]}
		>
			{onPress ? (
				<Pressable
					ref={ref}
					testID='room-header'
					accessibilityRole='header'
					accessibilityLabel={accessibilityLabel}
					onPress={() => onPress()}
					disabled={disabled}
					hitSlop={BUTTON_HIT_SLOP}
				>
					{lines}
				</Pressable>
			) : (
				<View testID='room-header'>{lines}</View>
			)}
		</View>
	);
}

/** Only what the lines need, so that they are drawn again for nothing else. */
const kindOf = ({ type, prid, roomUserId, isGroupChat, teamMain, status, abacAttributes }: RoomKind): RoomKind => ({
	type,
	prid,
	roomUserId,
	isGroupChat,
	teamMain,
	status,
	abacAttributes
});

interface TitleLineProps extends RoomKind {
	children: string;
	tmid?: string;
	sourceType?: RoomSource | null;
	scale: number;
	testID?: string;
}

/**
 * A thread has no icon here, as its second line shows that of the room. Titles of threads and
 * discussions go through the markdown preview, while a room's name is plain text, which may take
 * two lines when the font is large.
 */
const TitleLine = memo(({ children, tmid, sourceType, scale, testID, ...kind }: TitleLineProps) => {
	const { colors } = useTheme();
	const { isLargeFontScale } = useResponsiveLayout();
	const style = [styles.title, { fontSize: 16 * scale, color: colors.fontTitlesLabels }];
	return (
		<View style={styles.line}>
			{!tmid && <KindIcon {...kind} sourceType={sourceType} />}
			{tmid || kind.prid ? (
				<MarkdownPreview msg={children} style={style} testID={testID} />
			) : (
				<Text style={style} numberOfLines={isLargeFontScale ? 2 : 1} testID={testID}>
					{children}
				</Text>
			)}
		</View>
	);
});
// An arrow function within memo has no name of its own for the developer tools to show.
TitleLine.displayName = 'TitleLine';

interface SecondLineProps extends RoomKind {
	/** The names of those who write, each in a line. */
	typing: string;
	/** Of a thread. */
	parentTitle?: string;
	subtitle?: string | null;
	hasExpiry: boolean;
	scale: number;
}

/**
 * The first case that applies wins: typing, then a thread's room, then the subtitle. The theme is
 * read before these returns, since hooks must run on every render.
 */
const SecondLine = memo(({ typing, parentTitle, subtitle, hasExpiry, scale, ...kind }: SecondLineProps) => {
	const { colors } = useTheme();
	const fontSize = 12 * scale;
	const style = [styles.subtitle, { fontSize, color: colors.fontSecondaryInfo }];
	if (typing) return <Typing names={typing.split('\n')} style={style} />;
	// Compared with undefined, not by truth: a thread whose room has no title known still gets the
	// room's icon.
	if (parentTitle !== undefined) {
		return (
			<View style={styles.line}>
				<KindIcon {...kind} />
				<Text style={style} numberOfLines={1}>
					{parentTitle}
				</Text>
			</View>
		);
	}
	// Without a subtitle the line takes no space, and the title is centred alone.
	if (!subtitle) return null;
	return (
		<View style={styles.line}>
			{hasExpiry && <CustomIcon name='clock' size={fontSize} color={colors.fontSecondaryInfo} style={styles.clock} />}
			<MarkdownPreview msg={subtitle} style={style} />
		</View>
	);
});
SecondLine.displayName = 'SecondLine';

function Typing({ names, style }: { names: readonly string[]; style: object }): ReactNode {
	// Two names are joined as "Ann and Bob", any other number as a list. The verb changes from the
	// second name on.
	const people = joinTexts(names.length === 2 ? 'and' : 'list', ...names);
	return (
		<Text style={style} numberOfLines={1}>
			<Text style={styles.names}>{people}</Text> {i18n.t(names.length > 1 ? 'are_typing' : 'is_typing')}...
		</Text>
	);
}

/**
 * A discussion is told by its parent room, whatever its own type letter is. Without a type the
 * icon gets none, even if there is a parent.
 */
const KindIcon = ({ type, prid, roomUserId, ...rest }: RoomKind & { sourceType?: RoomSource | null }) => (
	<RoomTypeIcon type={type && prid ? 'discussion' : type} userId={roomUserId} {...rest} />
);

/**
 * Typing is left out of the label, so it keeps the topic while names are on the screen.
 */
function useSpokenLabel({ title, subtitle, tmid, parentTitle, ...kind }: HeaderProps, expiry?: string): string {
	const label = useStatusAccessibilityLabel(kind);
	const second = (tmid ? parentTitle : subtitle) ?? '';
	const details = joinTexts('details', second, expiry);
	// For a direct message whose subtitle is just the name of the status, label and subtitle are
	// the same word. Saying it once gives "Ann. Online." instead of "Online Ann Online.", while a
	// text of their own gives "Online Ann At lunch."
	if (kind.type === SubscriptionType.DIRECT && second === label)
		return endSentence(joinTexts('sentences', title, details));
	return endSentence(joinTexts('words', label, title, details));
}

/** Whoever doesn't see the new screen hears which one it is. */
function useInitialFocus(isFocusable: boolean) {
	const ref = useRef<View>(null);
	const isNeeded = useIsAccessibilityNavigationEnabled() && isFocusable;
	// Runs on mounting and when the need changes, so a redraw with a new topic or new names leaves
	// the focus where it is.
	useEffect(() => {
		if (isNeeded) focusForScreenReader(ref.current);
	}, [isNeeded]);
	return ref;
}

const styles = StyleSheet.create({
	container: { flex: 1, justifyContent: 'center' },
	line: { flexDirection: 'row', alignItems: 'center' },
	title: { ...sharedStyles.textSemibold, flexShrink: 1 },
	subtitle: { ...sharedStyles.textRegular, flexShrink: 1 },
	names: { ...sharedStyles.textSemibold },
	clock: { marginEnd: 4 }
});
