/*
 * Ties the header, the back press and the leaving of the screen to the previous workspace in the
 * store. The close button and the back press share one function, which unlocks the app if needed
 * and then selects that workspace again. Without a previous workspace the header is hidden and the
 * back press isn't taken.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useLayoutEffect } from 'react';
import { useDispatch } from 'react-redux';
import { Header } from '@/containers/Header';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { getServerById } from '@/database/lookups/servers';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { onBackPress } from '@/platform/input/backButton';
import { localAuthenticate } from '@/services/session/localAuthentication';
import { inviteLinksClear } from '@/store/actions/inviteLinks';
import { selectServerRequest, serverFinishAdd } from '@/store/actions/server';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';

/** Who adds a further workspace gets a header, with a way back into the one that they have come from. */
export function useWayBack(): void {
	const navigation = useAppNavigation();
	const dispatch = useDispatch();
	const previousServer = useAppSelector(state => state.server.previousServer);
	const connecting = useAppSelector(state => state.server.connecting);

	const close = useCallback(async () => {
		dispatch(inviteLinksClear());
		// A workspace that is no longer in the database ends the attempt here, after the invite
		// links have been cleared.
		const server = previousServer && (await getServerById(previousServer));
		if (!server) return;
		// The user may have been away with this screen open.
		await localAuthenticate(server.id);
		dispatch(selectServerRequest(server.id, server.version ?? ''));
	}, [dispatch, previousServer]);

	const title = i18n.t('Add_Server');
	useLayoutEffect(() => {
		navigation.setOptions({
			headerShown: !!previousServer,
			header: props => <Header {...props} />,
			title,
			headerLeft: () => !connecting && <HeaderButton.CloseModal testID='new-server-view-close' onPress={close} />
		});
	}, [navigation, title, previousServer, connecting, close]);

	useFocusEffect(
		useCallback(
			() =>
				onBackPress(() => {
					if (!previousServer) return false;
					// Closing is asynchronous, so the press is claimed without waiting for its
					// end.
					void close();
					return true;
				}),
			[previousServer, close]
		)
	);

	useEffect(
		() => () => {
			// The store is read at the moment of leaving. With previousServer as a dependency
			// instead, this cleanup would also run on each change of it, while the screen is still
			// open.
			if (store.getState().server.previousServer) dispatch(serverFinishAdd());
		},
		[dispatch]
	);
}
