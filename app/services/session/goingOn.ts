/**
 * What the user has written goes on its way when they select another workspace, as uploads do. The session's own requests
 * end at that moment; from then on each bears the login itself.
 */
import type { GenericSchema } from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { reply } from '@/server/calls/reply';
import { postAside } from '@/server/calls/uploads';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import type { PostOptions, ServerCalls } from '@/server/serverCalls';
import { getStoredLogin, isSignedInTo } from './storedSession';

/** Not once they have signed out there. */
export function mayGoOn(workspace: ConnectedWorkspace): boolean {
	const { server, user } = workspace;
	if (workspace.isCurrent()) return true;
	return isSignedInTo(server) && !!user.token && getStoredLogin(server).token === user.token;
}

/** They have a new session there, which takes up what hasn't arrived, with the keys of encrypted rooms at hand. */
export const hasReturned = (workspace: ConnectedWorkspace): boolean =>
	!workspace.isCurrent() && currentWorkspace()?.server === workspace.server;

/**
 * Where to begin something new that follows from earlier work. The user may have left the workspace since, and be back with
 * a session that wouldn't take up what begins on the old one.
 */
export function sessionOfNow(workspace: ConnectedWorkspace): ConnectedWorkspace {
	const current = currentWorkspace();
	return current?.server === workspace.server && current.user.id === workspace.user.id ? current : workspace;
}

export const goingOn = (workspace: ConnectedWorkspace, usual?: PostOptions): Pick<ServerCalls, 'post'> => ({
	async post<Schema extends GenericSchema = typeof reply>(
		endpoint: string,
		body: object = {},
		schema?: Schema,
		options = usual
	): Promise<Checked<Schema>> {
		if (workspace.isCurrent()) return workspace.post(endpoint, body, schema, options);
		if (!mayGoOn(workspace)) throw new Error('The user has left');
		const answer = await postAside(workspace, endpoint, body, options?.limit);
		return checkOrThrow(schema ?? reply, answer, endpoint) as Checked<Schema>;
	}
});
