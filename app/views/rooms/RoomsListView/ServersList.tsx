/*
 * Lists the workspaces stored on this device, with a check at the current one and a button to add
 * another. The rows come from the servers table and follow its changes, while the current
 * workspace comes from the store; a row is current when its id equals the server held there.
 * Presses go straight to the functions of ./workspaces.
 */
import { Fragment, useLayoutEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import * as List from '@/containers/List';
import { ServerItem } from '@/containers/ServerItem';
import database from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import { SERVERS_TABLE } from '@/database/tables';
import i18n from '@/i18n';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { addWorkspace, deleteWorkspace, switchWorkspace } from './workspaces';

/** The workspaces on this device, with the ways to another one. */
export function ServersList() {
	const { colors } = useTheme();
	const current = useAppSelector(state => state.server.server);
	const servers = useServers();
	return (
		<View testID='rooms-list-header-servers-list'>
			<Text style={[styles.title, { color: colors.fontTitlesLabels }]}>{i18n.t('Workspaces')}</Text>
			<List.Separator />
			<ScrollView keyboardShouldPersistTaps='always' style={styles.list}>
				{servers.map((server, index) => (
					<Fragment key={server.id}>
						{index > 0 && <List.Separator />}
						<ServerItem
							item={server}
							hasCheck={server.id === current}
							onPress={() => switchWorkspace(server)}
							onDeletePress={() => deleteWorkspace(server)}
						/>
					</Fragment>
				))}
			</ScrollView>
			<List.Separator />
			<Button
				title={i18n.t('Add_Server')}
				color={colors.buttonFontSecondary}
				backgroundColor={colors.buttonBackgroundSecondaryDefault}
				onPress={addWorkspace}
				testID='rooms-list-header-server-add'
				style={styles.add}
			/>
		</View>
	);
}

function useServers(): readonly Server[] {
	const [servers, setServers] = useState<readonly Server[]>([]);
	// A layout effect, so that rows which arrive during the subscribing are drawn before the first
	// paint, without a glimpse of an empty list.
	useLayoutEffect(() => {
		const query = database.servers.get<Server>(SERVERS_TABLE).query();
		// A plain observe reports rows that are added or removed, but no changes within them.
		// Naming the column makes a renamed workspace arrive too.
		const observed = query.observeWithColumns(['name']).subscribe(setServers);
		return () => observed.unsubscribe();
	}, []);
	return servers;
}

/**
 * A ScrollView grows to fill its parent by default. Without growth the list is as high as its
 * rows, up to 306, and scrolls beyond that.
 */
const styles = StyleSheet.create({
	title: { ...sharedStyles.textSemibold, fontSize: 16, paddingHorizontal: 12, paddingBottom: 12 },
	list: { maxHeight: 306, flexGrow: 0 },
	add: { marginHorizontal: 12, marginVertical: 12 }
});
