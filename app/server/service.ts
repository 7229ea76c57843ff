import { store } from '@/store/holder';
import { connectedWorkspace, currentWorkspace, openWorkspace } from './connectedWorkspace';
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

	get current(): AppClient | null {
		return currentWorkspace()?.client ?? null;
	}

	/** Doesn't close the client before this one. */
	initialize(host: string): AppClient {
		return openWorkspace(host).client;
	}

	/** There is no client from now on, so no call goes to one that is closing. Resolves once it has closed. */
	async disconnect(): Promise<null> {
		await currentWorkspace()?.leave();
		return null;
	}

	protected clientOfNow(): AppClient {
		return connectedWorkspace().client;
	}
}

export const Sdk = new ServerCallService();
