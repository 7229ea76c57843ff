/** For tests: a workspace whose user is signed in, as the store has it after a login. */

import { connectedWorkspace } from '@/server/connectedWorkspace';
import { signIn, startSession } from '@/server/testSession';
import { login } from '@/services/session/login';
import { setUser } from '@/store/actions/login';
import { addSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace, WorkspaceOptions } from '../../../workspace/startWorkspace';

export async function startAccount(options: WorkspaceOptions = {}, username = 'alice') {
	// Refusals are logged, and these tests are full of them.
	const workspace: Workspace = await startSession(options);
	await signIn(username);
	const { token } = store.getState().login.user;
	store.dispatch(setUser(await login({ resume: String(token) }, connectedWorkspace())));
	store.dispatch(
		addSettings(Object.fromEntries(workspace.records.settings.all().map(({ _id, value }) => [_id, value])))
	);
	const person = workspace.records.people.named(username);
	if (!person) throw new Error('Nobody has that name');
	return { workspace, person };
}
