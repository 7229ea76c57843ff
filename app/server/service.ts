import { store } from '@/store/holder';
import { connectedWorkspace } from './connectedWorkspace';
import type { AppClient } from './sdk/client';
import { ServerCalls } from './serverCalls';

/**
 * The workspace in use, which is that of the moment: for screens, when something is shown or pressed. Work that has waited
 * for something calls the workspace that it has begun with, and so does a call that asks more than once: see
 * `connectedWorkspace`.
 */
class ServerCallService extends ServerCalls {
	get version(): string {
		return store.getState().server.version;
	}

	protected clientOfNow(): AppClient {
		return connectedWorkspace().client;
	}
}

export const Sdk = new ServerCallService();
