/*
 * Draws the head of the sidebar from the store: the avatar, the user's name and the workspace's
 * name. The layout decides whether it can be pressed, and a setting decides which of the two names
 * is shown.
 */
import { DrawerActions, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { PADDING_HORIZONTAL } from '@/containers/List';
import { useMasterDetail } from '@/helpers/masterDetail';
import { Pressable } from '@/platform/elements/Pressable';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** A press on it closes the drawer. */
export function Profile({ navigation }: { navigation: Pick<NavigationProp<ParamListBase>, 'dispatch'> }) {
	const { colors } = useTheme();
	// Beside the rooms list there is no drawer to close, so the press is disabled and the button
	// role dropped; a screen reader would otherwise announce a button that does nothing.
	const isMasterDetail = useMasterDetail();
	const username = useAppSelector(state => getUserSelector(state).username);
	const fullName = useAppSelector(state => getUserSelector(state).name);
	// With "alice" and "Alice Doe" in the store, true shows "Alice Doe" and false "alice". The
	// avatar goes by the user name in both cases.
	const usesRealName = useAppSelector(({ settings }) => settings.UI_Use_Real_Name);
	const siteName = useAppSelector(({ settings }) => settings.Site_Name);
	// Not visible: it is read out in place of the workspace's name.
	const server = useAppSelector(state => state.server.server);
	const color = { color: colors.fontTitlesLabels };
	return (
		<Pressable
			testID='sidebar-close-drawer'
			accessibilityRole={isMasterDetail ? undefined : 'button'}
			disabled={isMasterDetail}
			onPress={() => navigation.dispatch(DrawerActions.closeDrawer())}
			style={[styles.header, { backgroundColor: colors.surfaceRoom }]}
		>
			<Avatar text={username} size={30} />
			<View style={styles.texts}>
				<Text numberOfLines={1} style={[styles.name, color]}>
					{usesRealName ? fullName : username}
				</Text>
				<Text numberOfLines={1} style={[styles.workspace, color]} accessibilityLabel={`Connected to ${server}`}>
					{siteName}
				</Text>
			</View>
		</Pressable>
	);
}

/**
 * The texts take the width that the avatar leaves, so a long name is cut to its one line instead
 * of pushing past the edge.
 */
const styles = StyleSheet.create({
	header: { flexDirection: 'row', alignItems: 'center', gap: PADDING_HORIZONTAL, padding: PADDING_HORIZONTAL },
	texts: { flex: 1 },
	name: { ...sharedStyles.textMedium, fontSize: 14 },
	workspace: { ...sharedStyles.textSemibold, fontSize: 14 }
});
