import { DEMO_PEOPLE } from '../workspace/records/demo';
import type { Workspace } from '../workspace/startWorkspace';
import type { Session } from './bare/workspace';

/** Signs in as the client would, for the bare page, which has no screens for that. */
export async function signIn({ url }: Workspace, user: string): Promise<Session> {
	const password = DEMO_PEOPLE.find(({ username }) => username === user)?.password;
	const reply = await fetch(`${url}/api/v1/login`, {
		method: 'POST',
		headers: { 'Content-Type': 'application/json' },
		body: JSON.stringify({ user, password })
	});
	const { data } = (await reply.json()) as { data: Omit<Session, 'url'> };
	return { url, ...data };
}
