/** The app's session with one workspace: from its selection until the next one is selected. */
import database from '@/database/manager';
import log from '@/lib/log';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { type ConnectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import type { AppClient } from '@/server/sdk/client';
import { getSettings } from '@/services/workspace/publicSettings';
import { disconnect as connectionLost, connectRequest, connectSuccess } from '@/store/actions/connect';
import { loginRequest, logout } from '@/store/actions/login';
import { clearVideoConfCalls } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { unsubscribeRooms } from '../rooms/userStream';
import { _setUser, changePresence } from '../workspace/presence';

let stopListening = (): void => {};

/**
 * Leaves the workspace connected so far and begins the session with this one; the connection itself opens later. It all
 * happens at once, without a pause in which another workspace could be selected: at every moment the client, the active
 * database and what is listened to belong together.
 */
export function connect({ server }: { readonly server: string }): void {
	stopListening();
	// A dead network takes long to close a connection, and nobody hears of the old one any more.
	disconnect().catch(log);

	database.setActiveDB(server);
	store.dispatch(connectRequest());
	const workspace = openWorkspace(server);
	const { client } = workspace;
	void getSettings();
	// A connection that can't be opened is tried again by itself.
	client.connect().catch(() => {});
	client.on('loginRefused', () => checkSession(client));
	stopListening = listen(workspace);
}

/** The listeners hang on the client, so they outlive every connection that is lost and opened anew. */
function listen(workspace: ConnectedWorkspace): () => void {
	const { client, server } = workspace;
	const handles = [
		client.onStreamData('connecting', () => store.dispatch(connectRequest())),
		client.onStreamData('connected', resumeSession),
		client.onStreamData('close', () => store.dispatch(connectionLost())),
		client.onStreamData('users', message => _setUser(message, workspace)),
		client.onStreamData('stream-user-presence', changePresence),
		client.onStreamData('stream-force_logout', () => {
			// Once another workspace is selected, a logout would be about that one.
			const isSelected = store.getState().server.server === server;
			if (isSelected) store.dispatch(logout(true, 'Logged_out_by_server'));
		})
	];
	return () => {
		for (const handle of handles) handle.stop();
	};
}

/** A workspace may refuse single calls for other reasons, and each login brings some. */
const CHECK_INTERVAL = 60_000;

let lastCheck = 0;

/** A session may end while its connection stays open. Taking it up anew tells, and then leads to the login. */
function checkSession(client: AppClient): void {
	const { isAuthenticated, user } = store.getState().login;
	if (
		currentWorkspace()?.client !== client ||
		!isAuthenticated ||
		!user.token ||
		Date.now() - lastCheck < CHECK_INTERVAL
	)
		return;
	lastCheck = Date.now();
	store.dispatch(loginRequest({ resume: user.token }));
}

function resumeSession(): void {
	const { meteor, login } = store.getState();
	if (meteor.connected) return;
	// The login comes first. The store still knows the user as signed in, which the new connection isn't yet.
	if (login.user.token) store.dispatch(loginRequest({ resume: login.user.token }));
	store.dispatch(connectSuccess());
}

/** What the workspace has sent and nobody has stored yet goes too: the workspace may be about to be removed. */
export async function disconnect(): Promise<void> {
	unsubscribeRooms();
	void mediaSessionInstance.reset();
	// Whoever is being rung up hears of the end while there is a connection.
	store?.dispatch(clearVideoConfCalls());
	await currentWorkspace()?.leave();
}
