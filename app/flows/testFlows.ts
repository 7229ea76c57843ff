import { type Action, applyMiddleware, legacy_createStore, type Middleware } from 'redux';
import createSagaMiddleware, { type Task } from 'redux-saga';
import database from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import { disconnect } from '@/services/session/connect';
import { listenToOtherWorkspaces } from '@/services/session/otherWorkspaces';
import { loginRequest } from '@/store/actions/login';
import { serverRequest } from '@/store/actions/server';
import { type AppStore, initStore, store } from '@/store/holder';
import { type RootState, rootReducer } from '@/store/rootReducer';
import type { PersonSeed } from '../../workspace/records/people';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../../workspace/startWorkspace';
import { root } from './root';

/** The types of all actions since the flows were started. */
export let dispatched: string[] = [];

const workspaces: Workspace[] = [];
let running: Task | undefined;

/** Starts as a launch of the app does: with what the last one has stored. */
export async function startFlows(): Promise<void> {
	// Work that a switch or a logout calls off says so there.
	await stopFlows();
	const types: string[] = [];
	const record: Middleware = () => next => action => {
		types.push((action as Action<string>).type);
		return next(action);
	};
	dispatched = types;
	const flows = createSagaMiddleware();
	const created: AppStore = legacy_createStore(rootReducer, applyMiddleware(record, flows));
	initStore(created);
	running = flows.run(root);
}

async function stopFlows(): Promise<void> {
	running?.cancel();
	await disconnect();
}

const PEOPLE: readonly PersonSeed[] = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo` }));

/** With two people and no rooms, unless the test wants others. */
export async function openWorkspace(options: WorkspaceOptions = {}): Promise<Workspace> {
	const workspace = await startWorkspace({ report: () => {}, people: PEOPLE, ...options });
	workspaces.push(workspace);
	return workspace;
}

/** Makes waits of the flows shorter, until the test ends: the new length by the old one, in milliseconds. */
export function shorten(waits: Readonly<Record<number, number>>): void {
	const start = setTimeout;
	jest
		.spyOn(window, 'setTimeout')
		.mockImplementation(((callback: () => void, time: number, ...rest: []) =>
			start(callback, waits[time] ?? time, ...rest)) as typeof setTimeout);
}

/** Leaves nothing to the next test. */
export async function endFlows(): Promise<void> {
	await stopFlows();
	await Promise.all(workspaces.splice(0).map(workspace => workspace.close()));
	await database.servers.write(() => database.servers.unsafeResetDatabase());
	UserPreferences.clearAll();
	// There are none left.
	await listenToOtherWorkspaces();
	jest.restoreAllMocks();
}

/** Waits until the state is such. */
export async function until(condition: (state: RootState) => unknown): Promise<void> {
	const end = Date.now() + 20_000;
	while (!condition(store.getState())) {
		if (Date.now() > end) throw new Error(`Not reached: ${condition}\nThe last actions: ${dispatched.slice(-9)}`);
		await new Promise(resolve => setTimeout(resolve, 5));
	}
}

/** The user sees this workspace and is signed in there, and no flow is changing that. */
export const isIn =
	({ url }: Workspace) =>
	({ app, login, meteor, server }: RootState) =>
		app.root === 'inside' && server.server === url && server.connected && login.isAuthenticated && meteor.connected;

/** Adds the workspace, up to its login screen. */
export async function add({ url }: Workspace): Promise<void> {
	store.dispatch(serverRequest(url));
	await until(({ server, meteor }) => server.server === url && server.connected && meteor.connected);
}

export async function signInTo(workspace: Workspace, user = 'alice'): Promise<void> {
	await add(workspace);
	store.dispatch(loginRequest({ user, password: `${user}-demo` }));
	await until(isIn(workspace));
}
