import { changeServer } from '@/database/changeRow';
import { getServerById } from '@/database/lookups/servers';
import log from '@/lib/log';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { disconnect } from '../connect';

/** Selects the workspace in use anew, which asks it and the vendor whether the app goes with it by now. */
export async function checkSupportAgain(): Promise<void> {
	const { server } = store.getState().server;
	const workspace = currentWorkspace();
	const record = await getServerById(server);
	if (!record) return;
	const unknown = { supportedVersionsUpdatedAt: null, supportedVersionsWarningAt: null };
	await changeServer(server, unknown);
	// The user may have gone on to another workspace.
	if (store.getState().server.server !== server) return;
	// Where the connection is still up, nothing would be asked.
	if (workspace?.isCurrent()) disconnect().catch(log);
	store.dispatch(selectServerRequest(server, record.version ?? ''));
}
