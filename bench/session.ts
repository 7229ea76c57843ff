import type { Workspace } from '../workspace/startWorkspace';
import { signInAs } from '../workspace/testing/client';
import type { Session } from './bare/workspace';

/** Signs in as the client would, for the bare page, which has no screens for that. */
export async function signIn(workspace: Workspace, user: string): Promise<Session> {
	const { userId, token } = await signInAs(workspace, user);
	return { url: workspace.url, userId, authToken: token };
}
