import { getDatabase } from '@/database/manager';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { loadDraftMessage, saveDraftMessage } from '@/services/messages/drafts';
import { sendMessage } from '@/services/messages/sendMessage';
import { findNamedServer } from '@/services/session/storedSession';
import { store } from '@/store/holder';

interface Reply {
	readonly host: string;
	readonly rid: string;
	readonly tmid?: string;
	readonly text: string;
}

/** How long the app may take to get to the workspace. */
const WAY_LIMIT = 60_000;

/**
 * Sends what the user has typed into a notification, once the app has reached the notification's workspace. It goes the
 * way of every message: encrypted where the room is, and kept when the network fails. If the app doesn't get there, the
 * text waits in the room's composer.
 */
export async function sendReply({ host, rid, tmid, text }: Reply): Promise<void> {
	const server = findNamedServer(host);
	if (await isReached(server)) {
		const workspace = currentWorkspace();
		if (workspace?.server === server) return sendMessage(rid, text, tmid, workspace.user, undefined, workspace);
	}
	const database = getDatabase(server);
	const draft = await loadDraftMessage(rid, tmid, database);
	await saveDraftMessage(rid, tmid, draft ? `${draft}\n${text}` : text, database);
}

function isReached(server: string): Promise<boolean> {
	const isThere = () => store.getState().login.isAuthenticated && currentWorkspace()?.server === server;
	if (isThere()) return Promise.resolve(true);
	return new Promise(resolve => {
		const finish = (isReached: boolean) => {
			clearTimeout(timer);
			stop();
			resolve(isReached);
		};
		const timer = setTimeout(finish, WAY_LIMIT, false);
		const stop = store.subscribe(() => {
			if (isThere()) finish(true);
		});
	});
}
