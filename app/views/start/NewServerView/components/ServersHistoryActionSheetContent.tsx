/*
 * Shows the history as a titled column of rows with separators between them, inside an action
 * sheet. It keeps no state and leaves the list alone: a press or a deletion hands the row's item
 * to the caller, who also has to close the sheet.
 */
import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import * as List from '@/containers/List';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import i18n from '@/i18n';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ServersHistoryItem } from './ServersHistoryItem';

interface ServersHistoryActionSheetContentProps {
	serversHistory: ServersHistory[];
	onPressServerHistory: (item: ServersHistory) => void;
	onDelete: (item: ServersHistory) => void;
}

export function ServersHistoryActionSheetContent({
	serversHistory,
	onPressServerHistory,
	onDelete
}: ServersHistoryActionSheetContentProps) {
	const { colors } = useTheme();
	// Rows appear in the order given. The key sits on the fragment because a row and the separator
	// after it come and go together.
	return (
		<View style={{ backgroundColor: colors.surfaceLight }}>
			<View style={[styles.header, { borderBottomColor: colors.strokeLight }]}>
				<Text role='heading' style={[styles.title, { color: colors.fontSecondaryInfo }]}>
					{i18n.t('Workspaces')}
				</Text>
			</View>
			<List.Separator />
			{serversHistory.map(item => (
				<Fragment key={item.id}>
					<ServersHistoryItem
						item={item}
						onPress={() => onPressServerHistory(item)}
						onDeletePress={() => onDelete(item)}
					/>
					<List.Separator />
				</Fragment>
			))}
		</View>
	);
}

/**
 * The title is centred in a fixed height, with a border as thin as the screen can draw.
 */
const styles = StyleSheet.create({
	header: { height: 41, justifyContent: 'center', borderBottomWidth: hairlineWidth },
	title: { ...sharedStyles.textRegular, fontSize: 16, marginStart: 12 }
});
