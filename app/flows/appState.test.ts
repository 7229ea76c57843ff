/*
 * Plays the user leaving and coming back, and the device changing networks, against a running
 * workspace. The first test follows the presence calls and holds the app at the lock, to show that
 * nothing connects before it is passed. The second puts a network in between that can fall silent,
 * and measures how soon the connection is back. Both dispatch the actions and wait for what
 * follows from them.
 */
import database from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import UserPreferences from '@/database/userPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { appStart, setNetInfoState } from '@/store/actions/app';
import { background, foreground } from '@/store/actions/appState';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import type { Workspace } from '../../workspace/startWorkspace';
import { openNetwork } from '../../workspace/testing/network';
import { endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

/**
 * Leaves out the other calls, such as those of the login, so that the counts are of presence
 * alone.
 */
const calls = ({ traffic }: Workspace) => traffic.calls.filter(({ name }) => name.startsWith('UserPresence:'));

test.each([RootEnum.ROOT_INSIDE, RootEnum.ROOT_SHARE_EXTENSION, RootEnum.ROOT_LOADING])(
	'the workspace hears when the user goes and comes, and the lock sees to it that it is them: %s',
	async root => {
		const workspace = await openWorkspace();
		// Nobody is signed in yet, so this must tell no presence. If it did, the count of 1 below
		// would be met too early.
		store.dispatch(foreground());
		await signInTo(workspace);
		store.dispatch(appStart({ root }));
		const server = await database.servers.get('servers').find(workspace.url);
		store.dispatch(background());
		await until(() => calls(workspace).length === 1);
		expect(Date.now() - Number(server.lastLocalAuthenticatedSession)).toBeLessThan(60_000);

		// The last unlock is put at one millisecond after the epoch, so the time for the lock has
		// long run out.
		await database.servers.write(() =>
			server.update(() =>
				copyFields(server, { autoLock: true, autoLockTime: 60, lastLocalAuthenticatedSession: new Date(1) })
			)
		);
		UserPreferences.setString('kPasscode', 'digest');
		// The rooms are on the screen whether or not there is a connection.
		await workspace.pause();
		await until(({ meteor }) => !meteor.connected);
		// Listens before the foreground is dispatched, or the event could pass unheard.
		const locked = new Promise<{ submit(): void }>(resolve => {
			EventEmitter.addEventListener('LOCAL_AUTHENTICATE', resolve);
		});
		store.dispatch(foreground());
		const { submit } = await locked;
		await workspace.resume();
		// The workspace can be reached again, but recoverSocket comes after localAuthenticate, so
		// nothing connects until submit.
		expect(workspace.records.streams.connections.size).toBe(0);
		submit();
		// At once, and not only when the connection would have tried again by itself.
		await until(({ meteor }) => meteor.connected);
		await until(() => calls(workspace).length === 2);
		expect(calls(workspace).map(({ name }) => name)).toEqual(['UserPresence:away', 'UserPresence:online']);
	}
);

test('a device that changes networks, and once more right after, is connected anew at once', async () => {
	// The first report is swallowed by the take in appState. Without it, the next one would not
	// count as a change.
	store.dispatch(setNetInfoState('wifi'));
	const workspace = await openWorkspace();
	const network = await openNetwork(workspace);
	await signInTo({ ...workspace, url: network.url });
	network.goSilent();
	// Being without a network starts nothing; the change to cellular right after it does.
	store.dispatch(setNetInfoState('none'));
	const changed = Date.now();
	store.dispatch(setNetInfoState('cellular'));
	await until(({ meteor }) => !meteor.connected);
	// The next connection is being opened by then.
	await new Promise(resolve => setTimeout(resolve, 200));
	// The connection begun on cellular met a silent network. The change to wifi has to replace it
	// instead of waiting for it, within 5 seconds in all.
	network.comeBack();
	store.dispatch(setNetInfoState('wifi'));
	await until(({ meteor }) => meteor.connected);
	expect(Date.now() - changed).toBeLessThan(5000);
	network.close();
});
