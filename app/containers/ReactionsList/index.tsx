/*
 * Draws a message's reactions as tabs: one for all of them, then one for each reaction, the most
 * used in front. A single sorted copy feeds the routes, their keys and the tab for all, so these
 * agree on the order. Without reactions nothing is drawn.
 */
import { StyleSheet, Text, View } from 'react-native';
import { TabView } from '@/containers/TabView';
import type { Reaction } from '@/database/models/values';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { AllTab } from './AllTab';
import { Emoji } from './Emoji';
import { reactionKey } from './reactionKey';
import { UsersList } from './UsersList';

/** An emoji and a number of three digits. */
const LEAST_TAB_WIDTH = 60;

interface ReactionRoute {
	readonly key: string;
	/** Absent for the tab that shows them all. */
	readonly reaction?: Reaction;
}

/** In a sheet: who reacted to a message, and with what. */
export function ReactionsList({ reactions }: { reactions?: readonly Reaction[] | null }) {
	if (!reactions) return null;
	// Sorting works in place, so it is done on a copy and the caller's array keeps its order.
	// Counts of 1, 3 and 1 become 3, 1, 1, and the equal ones stay as they came.
	const sorted = [...reactions].sort((one, other) => other.usernames.length - one.usernames.length);
	// The index must be one of the sorted array, as a repeated emoji is numbered by those before
	// it there: the second of two ends in 1.
	const routes: ReactionRoute[] = [
		{ key: 'all' },
		...sorted.map((reaction, index) => ({ key: reactionKey(sorted, index), reaction }))
	];
	return (
		<View style={styles.list} testID='reactionsList'>
			<TabView
				routes={routes}
				leastTabWidth={LEAST_TAB_WIDTH}
				renderTabItem={({ reaction }, color) => <TabItem reaction={reaction} color={color} />}
				renderScene={({ route: { reaction } }) =>
					reaction ? <UsersList {...reaction} /> : <AllTab reactions={sorted} />
				}
			/>
		</View>
	);
}

function TabItem({ reaction, color }: { reaction?: Reaction; color: string }) {
	return (
		<View style={styles.tab}>
			{reaction && (
				<Emoji content={reaction.emoji} standardEmojiStyle={styles.emoji} customEmojiStyle={styles.customEmoji} />
			)}
			<Text style={[styles.text, { color }]}>{reaction ? reaction.usernames.length : i18n.t('All')}</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	list: { flex: 1 },
	tab: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
	emoji: { fontSize: 20, lineHeight: 24, width: 24, textAlign: 'center' },
	customEmoji: { width: 24, height: 24 },
	text: { ...sharedStyles.textMedium, fontSize: 16 }
});
