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

interface UnreadStyle {
	backgroundColor?: string;
	color?: string;
}

const isAny = (count = 0, threads: readonly string[] | null = []) => count > 0 || !!threads?.length;

export const hasUnread = ({ unread, tunread }: UnreadCounts) => isAny(unread, tunread);
export const isUserMentioned = ({ userMentions, tunreadUser }: UnreadCounts) => isAny(userMentions, tunreadUser);
const isGroupMentioned = ({ groupMentions, tunreadGroup }: UnreadCounts) => isAny(groupMentions, tunreadGroup);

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
