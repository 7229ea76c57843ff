import { currentWorkspace } from '@/server/connectedWorkspace';
import { sendAside } from '@/services/messages/sending/sendAside';
import { sendMessage } from '@/services/messages/sending/sendMessage';
import { findNamedServer } from '@/services/session/storedSession';
import { store } from '@/store/holder';

interface Reply {
	readonly host: string;
	readonly rid: string;
	readonly tmid?: string;
	readonly text: string;
}

/**
 * Sends what the user has typed into a notification, whichever workspace the app is in by then. False when the reply
 * waits until they go to the notification's.
 */
export async function sendReply({ host, rid, tmid, text }: Reply): Promise<boolean> {
	const server = findNamedServer(host);
	const workspace = currentWorkspace();
	if (workspace?.server !== server || !store.getState().login.isAuthenticated) {
		return sendAside(server, { rid, msg: text, tmid });
	}
	return (await sendMessage(rid, text, tmid, workspace.user, undefined, workspace, true)) === 'sent';
}
