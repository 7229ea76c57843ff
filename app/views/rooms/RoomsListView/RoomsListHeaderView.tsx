/*
 * Draws the workspace's name above a line on the connection, both within one button that opens the
 * list of workspaces in an action sheet. The second line comes from connectionState, which reduces
 * four slices of the store to one text. Since that is a plain string, equal results compare as
 * equal however often the slices change.
 */
import { StyleSheet, Text, View } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import type { RootState } from '@/store/rootReducer';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ServersList } from './ServersList';

/** Which workspace this is and how the connection to it stands. It leads to the other workspaces. */
export function RoomsListHeaderView() {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const name = useSetting('Site_Name') ?? '';
	const subtitle = useAppSelector(connectionState);
	return (
		<View role='heading' style={styles.area}>
			<Touch
				onPress={() =>
					showActionSheetRef({
						name: i18n.t('Workspaces'),
						children: <ServersList />,
						enableContentPanningGesture: false
					})
				}
				underlayColor={colors.surfaceNeutral}
				accessibilityRole='header'
				accessibilityLabel={joinTexts('words', name, subtitle)}
				testID='rooms-list-header-servers-list-button'
				// As high as the title of a room, which may stand beside it.
				style={[styles.lines, { minHeight: 37 * fontScale }]}
			>
				<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
					{name}
				</Text>
				{!!subtitle && (
					<Text
						numberOfLines={1}
						style={[styles.subtitle, { color: colors.fontSecondaryInfo }]}
						testID='rooms-list-header-server-subtitle'
					>
						{subtitle}
					</Text>
				)}
			</Touch>
		</View>
	);
}

/**
 * The first state that applies wins, so the order of the checks is the order of importance. While
 * a login and the fetching of rooms overlap, the text is that for connecting.
 */
function connectionState({ meteor, server, login, rooms }: RootState): string {
	// A stored login that was refused is tried again.
	const isSigningIn = login.isFetching || (login.failure && meteor.connected);
	// A refused login counts only with a connection. Without one it falls through, and the user
	// reads that the network is awaited.
	if (meteor.connecting || server.loading || isSigningIn) return i18n.t('Connecting');
	if (rooms.isFetching) return i18n.t('Updating');
	// Takes the two slashes off the front, along with a scheme such as https: if there is one.
	// Host, port and path stay.
	return meteor.connected ? server.server.replace(/^(\w+:)?\/\//, '') : i18n.t('Waiting_for_network');
}

const styles = StyleSheet.create({
	area: { flex: 1 },
	lines: { justifyContent: 'center' },
	name: { ...sharedStyles.textSemibold, fontSize: 16 },
	subtitle: { ...sharedStyles.textRegular, fontSize: 14 }
});
