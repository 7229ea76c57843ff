/** Takes back what the device has stored of a workspace. All of it comes again, and what wasn't sent yet waits for that. */
import { getDatabase } from '@/database/manager';
import i18n from '@/i18n';
import log from '@/lib/log';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { mayLeave } from '@/services/calls/mayEndCall';
import { appStart } from '@/store/actions/app';
import { selectServerRequest } from '@/store/actions/server';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { deleteMediaFiles } from '../media/mediaCache';
import { abandonUploads } from '../uploads/sendFileMessage';
import { disconnect } from './connect';
import { forgetRoomsSync } from './storedSession';
import { keepUnsentWork } from './unsentWork';

interface Address {
	readonly server: string;
}

/**
 * Empties the workspace in use, and selects it anew. The screens are gone from the first step on, so whatever fails, the
 * selection has to come.
 */
export async function startAfresh({ server, version }: Address & { readonly version: string }): Promise<void> {
	const workspace = currentWorkspace();
	const isAgreed = await mayLeave();
	if (!isAgreed || store.getState().server.server !== server) return;
	store.dispatch(appStart({ root: RootEnum.ROOT_LOADING, text: i18n.t('Clear_cache_loading') }));
	await deleteMediaFiles(server);
	await clearCache({ server });
	// There is no client at once; a dead network takes long to close the connection.
	if (workspace?.isCurrent()) disconnect().catch(log);
	// A sync that was under way may have noted its end meanwhile, and then only what changes from now on would come.
	await forgetRoomsSync(server).catch(log);
	// A link or a notification may have led into another workspace.
	if (store.getState().server.server === server) store.dispatch(selectServerRequest(server, version));
}

/** Never fails. */
export async function clearCache({ server }: Address): Promise<void> {
	try {
		// First of all: an empty database that counts as up to date would stay empty.
		await forgetRoomsSync(server);
		const workspace = getDatabase(server);
		await keepUnsentWork(server);
		await abandonUploads(workspace);
		await workspace.write(() => workspace.unsafeResetDatabase());
	} catch (error) {
		log(error);
	}
}
