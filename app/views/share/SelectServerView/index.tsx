/*
 * Lists the workspaces from useSharingServers, with a check beside the one the app is in now.
 * Tapping that one goes back to the screen below, while tapping another hands its id to the store
 * through shareSelectServer. Nothing is kept here: the current id comes from the store on render.
 */
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { ServerItem } from '@/containers/ServerItem';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { mayEndCall } from '@/services/calls/mayEndCall';
import { shareSelectServer } from '@/store/actions/share';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { useSharingServers } from '../useSharingServers';

/** The workspaces in which the shared content may go into a room. */
export function SelectServerView() {
	const { bottom } = useSafeAreaInsets();
	const navigation = useAppNavigation();
	const current = useAppSelector(({ server }) => server.server);
	useTitle(i18n.t('Select_Server'));

	async function select(server: string): Promise<void> {
		// The current workspace needs no switch, so nothing is dispatched and no question about a
		// call arises. For another one mayEndCall has to resolve truthy first; otherwise the list
		// simply stays as it was.
		if (server === current) navigation.pop();
		else if (await mayEndCall()) store.dispatch(shareSelectServer(server));
	}
	return (
		<SafeAreaContainer testID='select-server-view'>
			<FlatList
				data={useSharingServers()}
				keyExtractor={({ id }) => id}
				renderItem={({ item }) => (
					<ServerItem item={item} hasCheck={item.id === current} onPress={() => void select(item.id)} />
				)}
				ItemSeparatorComponent={List.Separator}
				ListHeaderComponent={List.Separator}
				ListFooterComponent={List.Separator}
				keyboardShouldPersistTaps='always'
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}
