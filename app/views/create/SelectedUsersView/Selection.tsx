import { useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Chip } from '@/containers/Chip';
import { SearchBox } from '@/containers/SearchBox';
import { getPersonTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import type { SelectedUser } from '@/store/types';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SelectionProps {
	users: readonly SelectedUser[];
	/** Takes somebody out again. */
	onPress: (user: SelectedUser) => void;
	onSearch: (text: string) => void;
}

/** The search field, and below it those who are picked already. */
export function Selection({ users, onPress, onSearch }: SelectionProps) {
	const { colors } = useTheme();
	const chips = useRef<ScrollView>(null);
	return (
		<View style={{ backgroundColor: colors.surfaceRoom }}>
			<SearchBox onChangeText={onSearch} testID='select-users-view-search' />
			{/* It keeps its height: the rows below must not move away from the finger that ticks one after another. */}
			<View style={styles.selection}>
				<Text style={[styles.caption, { color: colors.fontSecondaryInfo }]}>
					{i18n.t('N_Selected_members', { n: users.length })}
				</Text>
				<ScrollView
					ref={chips}
					horizontal
					showsHorizontalScrollIndicator={false}
					keyboardShouldPersistTaps='always'
					// The newest one stands last.
					onContentSizeChange={() => chips.current?.scrollToEnd({ animated: true })}
					contentContainerStyle={styles.chips}
				>
					{users.map(user => (
						<Chip
							key={user._id}
							text={getPersonTitle(user)}
							avatar={user.name}
							onPress={() => onPress(user)}
							testID={`selected-user-${user.name}`}
						/>
					))}
				</ScrollView>
			</View>
		</View>
	);
}

const styles = StyleSheet.create({
	selection: { flexDirection: 'row', alignItems: 'center', minHeight: 36, marginBottom: 12 },
	// As high as a chip, also with larger letters.
	caption: { ...sharedStyles.textMedium, fontSize: 16, paddingVertical: 4, paddingStart: 12 },
	chips: { gap: 8, paddingHorizontal: 12 }
});
