import i18n from '@/i18n';
import { type ThemeName, themes } from '@/theme/colors';

/** What is unread in a room: the messages themselves, and the threads with new replies. */
export interface UnreadCounts {
	unread?: number;
	userMentions?: number;
	groupMentions?: number;
	tunread?: readonly string[] | null;
	/** The threads among them that mention the user, or a group that the user is in. */
	tunreadUser?: readonly string[] | null;
	tunreadGroup?: readonly string[] | null;
}

export interface ShownCounts extends UnreadCounts {
	/** The user wants to see mentions only. */
	hideUnreadStatus?: boolean;
	/** Together with the other one: the user wants to see nothing. */
	hideMentionStatus?: boolean;
}

interface UnreadStyle {
	backgroundColor?: string;
	color?: string;
}

const isAny = (count = 0, threads: readonly string[] | null = []) => count > 0 || !!threads?.length;

const hasUnread = ({ unread, tunread }: UnreadCounts) => isAny(unread, tunread);
const isUserMentioned = ({ userMentions, tunreadUser }: UnreadCounts) => isAny(userMentions, tunreadUser);
const isGroupMentioned = ({ groupMentions, tunreadGroup }: UnreadCounts) => isAny(groupMentions, tunreadGroup);

/** What the badge counts, or zero where it doesn't show. */
export function shownUnread({ hideUnreadStatus, hideMentionStatus, ...counts }: ShownCounts): number {
	if (hideUnreadStatus && (hideMentionStatus || !isUserMentioned(counts))) return 0;
	return counts.unread || (counts.tunread?.length ?? 0);
}

/** The same for those who don't see it. */
export function spokenUnread(counts: ShownCounts): string {
	const unread = shownUnread(counts);
	if (!unread) return '';
	if (isUserMentioned(counts)) return i18n.t('Room_dm_unread', { unread });
	return i18n.t(isGroupMentioned(counts) ? 'Room_group_unread' : 'Room_unread', { unread });
}

/** The colours tell how much the news concern the user. Empty when nothing is unread. */
export function getUnreadStyle({ theme, ...counts }: UnreadCounts & { theme: ThemeName }): UnreadStyle {
	if (!hasUnread(counts)) return {};
	const colors = themes[theme];
	const threadColor = theme === 'light' ? colors.fontInfo : colors.buttonBackgroundPrimaryPress;
	const plainColor = counts.tunread?.length ? threadColor : colors.fontAnnotation;
	const groupColor = isGroupMentioned(counts) ? colors.badgeBackgroundLevel3 : plainColor;
	return {
		backgroundColor: isUserMentioned(counts) ? colors.badgeBackgroundLevel4 : groupColor,
		color: colors.fontWhite
	};
}
