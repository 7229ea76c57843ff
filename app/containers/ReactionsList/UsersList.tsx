/*
 * Lists the people behind one emoji, below a header with the emoji's own text. Usernames lead:
 * they are the rows, their keys and the source of the avatars, so each may occur only once.
 * `names` runs parallel to them and is looked up by index.
 */
import { FlatList, StyleSheet, Text, View } from 'react-native';
import AvatarContainer from '@/containers/Avatar';
import type { Reaction } from '@/database/models/values';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** All who reacted with one emoji. A workspace may not tell their display names. */
export function UsersList({ emoji, usernames, names }: Pick<Reaction, 'emoji' | 'usernames' | 'names'>) {
	const { colors } = useTheme();
	// Where this is off, `names` is missing or a person's entry in it is empty, the row falls back
	// to the username.
	const useRealName = useSetting('UI_Use_Real_Name');
	return (
		<FlatList
			data={usernames}
			keyExtractor={username => username}
			ListHeaderComponent={
				<Text style={[styles.header, { color: colors.fontSecondaryInfo }]} testID='usersListEmojiName'>
					{emoji}
				</Text>
			}
			renderItem={({ item: username, index }) => (
				<View style={styles.row} testID='userItem'>
					<AvatarContainer text={username} size={36} />
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontDefault }]}>
						{(useRealName && names?.[index]) || username}
					</Text>
				</View>
			)}
			testID={`usersList-${emoji}`}
		/>
	);
}

/**
 * The name takes the rest of the row, so a long one is cut to its single line.
 */
const styles = StyleSheet.create({
	header: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, paddingHorizontal: 16, paddingVertical: 8 },
	row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, paddingVertical: 6, gap: 12 },
	name: { ...sharedStyles.textRegular, flex: 1, fontSize: 16, lineHeight: 22 }
});
