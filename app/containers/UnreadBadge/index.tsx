import { memo } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { getUnreadStyle, type ShownCounts, shownUnread, type UnreadCounts } from './getUnreadStyle';

export { getUnreadStyle, spokenUnread } from './getUnreadStyle';

interface UnreadBadgeProps extends ShownCounts {
	small?: boolean;
	style?: StyleProp<ViewStyle>;
}

/** How many unread messages a room or a list of rooms holds. */
export const UnreadBadge = memo(({ small = false, style, ...counts }: UnreadBadgeProps) => {
	const { theme } = useTheme();
	const { fontScale } = useWindowMetrics();
	const unread = shownUnread(counts);
	if (!unread) return null;

	const { backgroundColor, color } = getUnreadStyle({ theme, ...counts });
	const text = countText(unread, small ? 99 : 999);
	// A small one lies over an icon, which it would cover.
	const scale = small ? 1 : fontScale;
	const minWidth = (small ? 11 + 5 * text.length : 21) * scale;
	return (
		<View
			testID={`${badgeKind(counts)}-${text}`}
			style={[styles.badge, !small && styles.normal, { backgroundColor, minWidth, borderRadius: 10.5 * scale }, style]}
		>
			<Text numberOfLines={1} allowFontScaling={!small} style={[styles.text, small && styles.smallText, { color }]}>
				{text}
			</Text>
		</View>
	);
});
UnreadBadge.displayName = 'UnreadBadge';

const countText = (count: number, most: number) => (count > most ? `+${most}` : String(count));

function badgeKind({ userMentions, groupMentions }: UnreadCounts): string {
	if (userMentions) return 'mention-badge';
	return groupMentions ? 'group-mention-badge' : 'unread-badge';
}

const styles = StyleSheet.create({
	badge: { alignItems: 'center', justifyContent: 'center' },
	normal: { paddingVertical: 3, paddingHorizontal: 5, marginStart: 10 },
	text: { ...sharedStyles.textSemibold, fontSize: 13 },
	smallText: { fontSize: 10 }
});
