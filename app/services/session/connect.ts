/** The app's session with one workspace: from its selection until the next one is selected. */
import database from '@/database/manager';
import log from '@/lib/log';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import type { AppClient } from '@/server/sdk/client';
import { Sdk } from '@/server/service';
import { getSettings } from '@/services/workspace/publicSettings';
import { disconnect as connectionLost, connectRequest, connectSuccess } from '@/store/actions/connect';
import { loginRequest } from '@/store/actions/login';
import { clearVideoConfCalls } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { unsubscribeRooms } from '../rooms/userStream';
import { followWorkspace } from './followWorkspace';

let stopListening = (): void => {};

/**
 * Leaves the workspace connected so far and begins the session with this one; the connection itself opens later. It all
 * happens at once, without a pause in which another workspace could be selected: at every moment the client, the active
 * database and what is listened to belong together.
 */
export function connect({
	server,
	logoutOnError = false
}: {
	readonly server: string;
	readonly logoutOnError?: boolean;
}): void {
	stopListening();
	// A dead network takes long to close a connection, and nobody hears of the old one any more.
	disconnect().catch(log);

	database.setActiveDB(server);
	store.dispatch(connectRequest());
	const client = Sdk.initialize(server);
	void getSettings();
	// A connection that can't be opened is tried again by itself.
	client.connect().catch(() => {});
	client.on('loginRefused', () => checkSession(client));
	stopListening = listen(logoutOnError);
}

/** The listeners hang on the client, so they outlive every connection that is lost and opened anew. */
function listen(logoutOnError: boolean): () => void {
	const handles = [
		Sdk.onStreamData('connecting', () => store.dispatch(connectRequest())),
		Sdk.onStreamData('connected', () => resumeSession(logoutOnError)),
		Sdk.onStreamData('close', () => store.dispatch(connectionLost())),
		...followWorkspace()
	];
	return () => {
		for (const handle of handles) handle.then(({ stop }) => stop(), log);
	};
}

/** A workspace may refuse single calls for other reasons, and each login brings some. */
const CHECK_INTERVAL = 60_000;

let lastCheck = 0;

/** A session may end while its connection stays open. Taking it up anew tells, and then leads to the login. */
function checkSession(client: AppClient): void {
	const { isAuthenticated, user } = store.getState().login;
	if (Sdk.current !== client || !isAuthenticated || !user.token || Date.now() - lastCheck < CHECK_INTERVAL) return;
	lastCheck = Date.now();
	store.dispatch(loginRequest({ resume: user.token }, true));
}

function resumeSession(logoutOnError: boolean): void {
	const { meteor, login } = store.getState();
	if (meteor.connected) return;
	// The login comes first. The store still knows the user as signed in, which the new connection isn't yet.
	if (login.user.token) store.dispatch(loginRequest({ resume: login.user.token }, logoutOnError));
	store.dispatch(connectSuccess());
}

/** What the workspace has sent and nobody has stored yet goes too: the workspace may be about to be removed. */
export function disconnect(): Promise<null> {
	unsubscribeRooms();
	void mediaSessionInstance.reset();
	// Whoever is being rung up hears of the end while there is a connection.
	store?.dispatch(clearVideoConfCalls());
	return Sdk.disconnect();
}

/** Calls off all that the connected workspace is still asked for. */
export function abort(): void {
	Sdk.current?.abort();
}
