/*
 * Gives a test its running workspace, with client and user state to match. `startSession` comes
 * first, `signIn` builds on the workspace that it opened, and `endSession` takes what
 * `startSession` returned. The store and the current workspace are shared, so one session has to
 * end before the next one starts.
 */
import { createStore } from 'redux';
import database from '@/database/manager';
import { setUser } from '@/store/actions/login';
import { selectServerSuccess } from '@/store/actions/server';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import type { LoginUser } from '@/store/types';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../../workspace/startWorkspace';
import { currentWorkspace, openWorkspace } from './connectedWorkspace';

/** A workspace of the test's own, with the store, the database and the service pointing at it. */
export async function startSession(options: WorkspaceOptions = {}): Promise<Workspace> {
	const workspace = await startWorkspace({ report: () => {}, ...options });
	// Has to come before `pretendVersion`, which dispatches to this store.
	initStore(createStore(rootReducer));
	pretendVersion(workspace, workspace.records.version);
	database.setActiveDB(workspace.url);
	openWorkspace(workspace.url);
	return workspace;
}

/** Makes the client believe that the workspace has another version. */
export function pretendVersion(workspace: Workspace, version: string): void {
	store.dispatch(selectServerSuccess({ server: workspace.url, version, name: null }));
}

/**
 * Without a password, "alice" signs in with "alice-demo". The id and token are read only after the
 * login has settled, since they come from it.
 */
export async function signIn(username: string, password = `${username}-demo`): Promise<void> {
	await currentWorkspace()?.client.login({ user: username, password });
	const { userId: id, authToken: token } = currentWorkspace()?.client.currentLogin ?? {};
	store.dispatch(setUser({ id, token, username } as Partial<LoginUser>));
}

export async function endSession(workspace: Workspace): Promise<void> {
	// The client leaves while the workspace still runs.
	await currentWorkspace()?.leave();
	await workspace.close();
}
