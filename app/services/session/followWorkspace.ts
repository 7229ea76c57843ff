import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { StreamHandle } from '@/server/sdk/driver';
import { logout } from '@/store/actions/login';
import { store } from '@/store/holder';
import { _setUser, changePresence } from '../workspace/presence';

/** What the workspace sends without having been asked, or in a form of its own. */
export function followWorkspace(): Promise<StreamHandle>[] {
	const { client } = connectedWorkspace();
	return [
		client.onStreamData('users', _setUser),
		client.onStreamData('stream-user-presence', changePresence),
		client.onStreamData('stream-force_logout', () => {
			// Once another workspace is selected, a logout would be about that one.
			const isSelected = store.getState().server.server === client.client.host;
			if (isSelected) store.dispatch(logout(true, 'Logged_out_by_server'));
		})
	];
}
