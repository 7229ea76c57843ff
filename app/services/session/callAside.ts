import log from '@/lib/log';
import { createClient } from '@/server/createClient';
import type { AppClient } from '@/server/sdk/client';
import { getStoredLogin } from './storedSession';

/** Calls a workspace as the user who is signed in there, whichever workspace is in use. */
export async function callAside(server: string, work: (client: AppClient) => Promise<unknown>): Promise<void> {
	const { token } = getStoredLogin(server);
	if (!token) throw new Error('Nobody is signed in to the workspace');
	const client = createClient(server);
	try {
		await client.login({ resume: token });
		await work(client);
	} finally {
		client.disconnect().catch(log);
	}
}
