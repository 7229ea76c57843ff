/*
 * Lists the reactions one below the other, each with its emoji, the number of people and a line
 * that names some of them. The rows take the name setting and the user's own username from the
 * store themselves, so the list needs nothing but the reactions. `reactedPeople` makes the line of
 * names from these.
 */
import { FlatList, StyleSheet, Text, View } from 'react-native';
import type { Reaction } from '@/database/models/values';
import i18n from '@/i18n';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { Emoji } from './Emoji';
import { reactedPeople } from './reactedPeople';
import { reactionKey } from './reactionKey';

/** Every reaction with its first people. */
export const AllTab = ({ reactions }: { reactions: readonly Reaction[] }) => (
	<FlatList
		data={reactions}
		keyExtractor={(_, index) => reactionKey(reactions, index)}
		renderItem={({ item }) => <AllReactionsListItem reaction={item} />}
		testID='reactionsListAllTab'
	/>
);

function AllReactionsListItem({ reaction }: { reaction: Reaction }) {
	const { colors } = useTheme();
	const useRealName = useSetting('UI_Use_Real_Name');
	// Handed to `reactedPeople` along with the reaction, which holds usernames but doesn't say
	// which one is the user's own.
	const username = useAppSelector(state => getUserSelector(state).username);
	const { emoji, usernames } = reaction;
	// Counts all who reacted, however many of them the line below names. Exactly 1 takes the
	// singular text, and other counts go into the plural one as `n`.
	const count = usernames.length;
	return (
		<View style={styles.row}>
			<Emoji content={emoji} standardEmojiStyle={styles.emoji} customEmojiStyle={styles.customEmoji} />
			<View style={styles.texts}>
				<Text style={[styles.text, { color: colors.fontDefault }]}>
					{count === 1 ? i18n.t('1_person_reacted') : i18n.t('N_people_reacted', { n: count })}
				</Text>
				<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>
					{reactedPeople(reaction, username, !!useRealName)}
				</Text>
			</View>
		</View>
	);
}

/**
 * Both kinds of emoji are 36 wide, so the texts of all rows begin at the same place.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, paddingVertical: 8, gap: 12 },
	emoji: { fontSize: 30, lineHeight: 36, width: 36, textAlign: 'center' },
	customEmoji: { width: 36, height: 36 },
	texts: { flex: 1 },
	text: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 22 }
});
