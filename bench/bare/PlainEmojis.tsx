import { FlatList, StyleSheet, Text } from 'react-native';

const COLUMNS = 8;

/** Emoji as plain texts, in the list that React Native brings. */
export const PlainEmojis = ({ emojis }: { emojis: readonly string[] }) => (
	<FlatList
		style={styles.list}
		numColumns={COLUMNS}
		data={emojis}
		keyExtractor={emoji => emoji}
		renderItem={({ item }) => <Text style={styles.emoji}>{item}</Text>}
	/>
);

const styles = StyleSheet.create({
	list: { height: 250, flexGrow: 0, flexShrink: 0 },
	emoji: { width: 44, height: 44, fontSize: 28, textAlign: 'center' }
});
