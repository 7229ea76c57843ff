/*
 * Shows a row in the danger colour while the state of the supported versions is "warn"; a press
 * opens the full warning.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import * as List from '@/containers/List';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { openSupportedVersionsWarning } from '@/views/start/SupportedVersions/SupportedVersionsWarning';

export const SupportedVersionsWarnItem = memo(() => {
	const { colors } = useTheme();
	// With another status the row goes together with its separator, so no stray line is left
	// between the rows around it.
	const isWarned = useAppSelector(state => state.supportedVersions.status === 'warn');
	if (!isWarned) return null;
	// Passed to both the title and the icon, which don't take their colour from each other.
	const color = colors.fontDanger;
	return (
		<>
			<List.Item
				title='Supported_versions_warning_update_required'
				color={color}
				left={() => <List.Icon name='warning' size={20} color={color} style={styles.icon} />}
				onPress={() => openSupportedVersionsWarning()}
				testID='sidebar-supported-versions-warn'
			/>
			<List.Separator />
		</>
	);
});
SupportedVersionsWarnItem.displayName = 'SupportedVersionsWarnItem';

/** As wide as the icons of the rows below, so that the titles stand in one line. */
const styles = StyleSheet.create({ icon: { width: List.ICON_SIZE } });
