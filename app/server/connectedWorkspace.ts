import manager, { getDatabase } from '@/database/manager';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { CorvaneChatClient } from '@/server/sdk/client';
import type { Params } from '@/server/sdk/restClient';
import { Sdk } from './service';

/** The workspace that a piece of work has begun with. The user may switch to another one before the work is done. */
export interface ConnectedWorkspace {
	readonly client: CorvaneChatClient;
	readonly database: WorkspaceDatabase;
	get<Reply>(endpoint: string, params?: Params): Promise<Partial<Reply>>;
	/** Only then may the work's result be shown: the store holds the workspace in use. */
	isCurrent(): boolean;
}

export function connectedClient(): CorvaneChatClient {
	if (!Sdk.current) throw new Error('No workspace is connected');
	return Sdk.current;
}

export function connectedWorkspace(): ConnectedWorkspace {
	const client = connectedClient();
	// In the middle of a switch the active database may be the next workspace's already.
	const database = getDatabase(client.client.host);
	return {
		client,
		database,
		get: async <Reply>(endpoint: string, params?: Params) => (await client.get(endpoint, params)) as Partial<Reply>,
		isCurrent: () => Sdk.current === client && manager.active === database
	};
}
