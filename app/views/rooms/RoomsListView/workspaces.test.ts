/*
 * Taps two workspaces in a row, the first of them behind a screen lock, and checks that the second
 * one stays open. The lock's decision is held up by a time request, so that it comes after the
 * second switch is done.
 */
import database from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import UserPreferences from '@/database/userPreferences';
import { endFlows, isIn, openWorkspace, signInTo, startFlows, until } from '@/flows/testFlows';
import { digestPasscode, LocalAuthConstants } from '@/services/session/localAuthentication';
import { store } from '@/store/holder';
import { switchWorkspace } from './workspaces';

beforeEach(startFlows);
afterEach(endFlows);

test('the workspace tapped last counts, also when the lock of another one decides later', async () => {
	UserPreferences.setString(LocalAuthConstants.PASSCODE_KEY, digestPasscode('123456'));
	const locked = await openWorkspace({ settings: { Force_Screen_Lock: true, Force_Screen_Lock_After: 60 } });
	const open = await openWorkspace();
	const current = await openWorkspace();
	const records: Server[] = [];
	for (const workspace of [locked, open, current]) {
		// Without a session, a switch would lead to the screen for new workspaces instead. The
		// last one signed in to is the one in use when the taps begin.
		await signInTo(workspace);
		records.push(await database.servers.get('servers').find(workspace.url));
	}
	const [lockedServer, openServer] = records as [Server, Server];
	await database.servers.write(() => lockedServer.update(() => Object.assign(lockedServer, { autoLock: true })));

	const tellTime = locked.traffic.holdNext('/_timesync');
	// It isn't awaited, as it can't end before the time is told. It has noted its workspace as
	// chosen by the time the next call replaces that.
	const first = switchWorkspace(lockedServer);
	await switchWorkspace(openServer);
	await until(isIn(open));
	tellTime();
	// Its lock is decided only now, and it then finds another workspace chosen and selects
	// nothing.
	await first;
	expect(isIn(open)(store.getState())).toBe(true);
});
