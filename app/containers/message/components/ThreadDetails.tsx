/*
 * Shows the reply and follower counts of a thread, a badge, and a bell to follow or leave it. It
 * reads no message or room store: counts, user and handler come as props, and the follow state is
 * worked out from the list of followers on each render.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import styles from '../styles';

interface ThreadDetailsProps {
	/**
	 * `replies` holds the ids of the followers, not the replies; the number of those is `tcount`.
	 */
	item: { readonly tcount?: number | null; readonly replies?: readonly string[] | null; readonly id: string };
	user: { readonly id: string };
	badgeColor?: string;
	/**
	 * Gets the state before the press: true means that the user follows the thread now and wants
	 * to stop. Without this handler there is no bell.
	 */
	toggleFollowThread?: (isFollowing: boolean, threadId: string) => void;
	style?: StyleProp<ViewStyle>;
}

const MOST_SHOWN = 999;
/**
 * 999 is shown as 999, and 1000 as +999, which keeps the counter short.
 */
const shownCount = (count: number) => (count > MOST_SHOWN ? `+${MOST_SHOWN}` : `${count}`);

/** How many replies and followers a thread has, and whether the user is one of these. */
export function ThreadDetails({ item, user, badgeColor, toggleFollowThread, style }: ThreadDetailsProps) {
	const { tcount, id } = item;
	const replies = item.replies ?? [];
	const isFollowing = replies.includes(user.id);
	// A missing count gives an empty text, while 0 is shown as 0, so the test is for null or
	// undefined and not for a falsy value.
	const replyCount = tcount == null ? '' : shownCount(tcount);
	return (
		<View style={[ownStyles.line, style]}>
			<View style={ownStyles.counters}>
				<Counter icon='threads' count={replyCount} testID={`thread-count-${replyCount}`} />
				<Counter icon='user' count={shownCount(replies.length)} />
			</View>
			<View style={styles.buttonContainer}>
				{badgeColor && <View style={[styles.threadBadge, { backgroundColor: badgeColor }]} />}
				{toggleFollowThread && (
					<Touch
						style={styles.threadBell}
						onPress={() => toggleFollowThread(isFollowing, id)}
						hitSlop={BUTTON_HIT_SLOP}
						accessibilityLabel={i18n.t(isFollowing ? 'Unfollow_thread' : 'Follow_thread')}
					>
						<CustomIcon name={isFollowing ? 'notification' : 'notification-disabled'} size={24} />
					</Touch>
				)}
			</View>
		</View>
	);
}

function Counter({ icon, count, testID }: { icon: IconName; count: string; testID?: string }) {
	const { colors } = useTheme();
	return (
		<View style={styles.buttonContainer}>
			<CustomIcon name={icon} size={24} />
			<Text style={[ownStyles.count, { color: colors.fontSecondaryInfo }]} numberOfLines={1} testID={testID}>
				{count}
			</Text>
		</View>
	);
}

const ownStyles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
	counters: { flexDirection: 'row', alignItems: 'center', gap: 8 },
	count: { ...sharedStyles.textSemibold, fontSize: 10, marginStart: 4 }
});
