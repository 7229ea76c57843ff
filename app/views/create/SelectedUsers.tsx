/*
 * Shows the people picked as chips in one or two columns, below a caption with their number. The
 * chips scroll inside an area of their own, and a press hands the user back to the caller, which
 * owns the list.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Chip } from '@/containers/Chip';
import { getPersonTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import type { SelectedUser } from '@/store/types';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SelectedUsersProps {
	users: readonly SelectedUser[];
	/** Takes somebody out again. */
	onPress: (user: SelectedUser) => void;
}

/** In a form for a new room: the people who will be in it. */
export function SelectedUsers({ users, onPress }: SelectedUsersProps) {
	const { colors } = useTheme();
	// A quarter of it is the most that the chips may take: in a window 800 high they begin to
	// scroll beyond 200.
	const { height } = useWindowMetrics();
	// This stands below the hooks because React needs the same hooks on each render, also when the
	// last person is taken out.
	if (users.length === 0) return null;
	return (
		<View style={styles.block}>
			<Text style={[styles.caption, { color: colors.fontTitlesLabels }]}>
				{i18n.t('N_Selected_members', { n: users.length })}
			</Text>
			<ScrollView nestedScrollEnabled keyboardShouldPersistTaps='handled' style={{ maxHeight: height / 4 }}>
				<View style={styles.chips}>
					{users.map(user => (
						<View key={user._id} style={styles.column}>
							<Chip
								text={getPersonTitle(user)}
								avatar={user.name}
								onPress={() => onPress(user)}
								fullWidth
								style={styles.chip}
								testID={`create-channel-view-item-${user.name}`}
							/>
						</View>
					))}
				</View>
			</ScrollView>
		</View>
	);
}

/**
 * The margin of -4 cancels the columns' padding of 4 at the outer edges, so the chips line up with
 * the caption and stand 8 apart. Once half a row is less than 150, one chip fills each row.
 */
const styles = StyleSheet.create({
	block: { gap: 12, marginBottom: 24 },
	caption: { ...sharedStyles.textSemibold, fontSize: 16 },
	chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4 },
	// With large text one beside the other would be too narrow to be read.
	column: { width: '50%', minWidth: 150, padding: 4 },
	chip: { maxWidth: '100%' }
});
