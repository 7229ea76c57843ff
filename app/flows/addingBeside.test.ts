/** What the workspaces where the user is signed in may do while another one is being added. */
import { NavigationService } from '@/lib/navigation/navigationService';
import { alert } from '@/platform/window/alert';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { removeServer } from '@/services/session/logout';
import { isSignedInTo } from '@/services/session/storedSession';
import { appInit, appStart } from '@/store/actions/app';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { loginRequest } from '@/store/actions/login';
import { serverInitAdd, serverRequest } from '@/store/actions/server';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import type { Workspace } from '../../workspace/startWorkspace';
import { add, dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

// The automatic mock shows nothing and records its calls, which the test of an ended session
// reads.
jest.mock('@/platform/window/alert');

beforeEach(startFlows);
afterEach(endFlows);

const count = (type: string) => dispatched.filter(one => one === type).length;

/** Opens the screen for it, as "Add workspace" does. */
function beginToAdd({ url }: Workspace): void {
	// Makes the given workspace the previousServer, the way back that the tests look at. The
	// appStart after it counts as an APP_START too, so tests read their starting count only after
	// calling this.
	store.dispatch(serverInitAdd(url));
	store.dispatch(appStart({ root: RootEnum.ROOT_OUTSIDE }));
}

test('a reconnect leaves the screen alone, and hears nothing of an invitation to the new one', async () => {
	const known = await openWorkspace();
	await signInTo(known);
	// Comes once after the login and once more after the reconnect, so the count tells when the
	// work that follows each has got this far.
	await until(() => count('TROUBLESHOOTING_NOTIFICATION_INIT') === 1);
	beginToAdd(known);
	// The invitation is for another host. The known workspace must not be asked to validate its
	// token, and the token must outlast the reconnect.
	store.dispatch(inviteLinksSetToken('secret', 'https://new.example'));
	const starts = count('APP_START');
	await currentWorkspace()?.client.ddp.reopenNow();
	await until(() => count('TROUBLESHOOTING_NOTIFICATION_INIT') === 2);
	expect(count('APP_START')).toBe(starts);
	expect(store.getState()).toMatchObject({
		server: { previousServer: known.url },
		inviteLinks: { token: 'secret' }
	});
	expect(known.traffic.named('validateInviteToken')).toEqual([]);
});

test('what is still sent there follows its own settings, also once the new one is connected', async () => {
	const known = await openWorkspace({ settings: { E2E_Enabled_Mentions: true } });
	await signInTo(known);
	await until(({ settings }) => settings.E2E_Enabled_Mentions);
	// The same object is kept through the whole test, and told reads it anew each time, before and
	// after the switch.
	const workspace = connectedWorkspace();
	const told = () => [workspace.isCurrent(), workspace.settings.E2E_Enabled_Mentions];
	beginToAdd(known);
	const added = await openWorkspace();
	// Holds the answer back until answer() is called, so that the state in between can be looked
	// at.
	const answer = added.traffic.holdNext('settings.public');
	store.dispatch(serverRequest(added.url));
	await until(() => added.traffic.named('settings.public').length);
	// The flow has put clearSettings before this request goes out. The known workspace must still
	// tell its own setting, and still be the current one.
	expect(told()).toEqual([true, true]);
	answer();
	await until(({ server }) => server.server === added.url && server.connected);
	// It is no longer current, but the setting stays true, although the added workspace was opened
	// without it.
	expect(told()).toEqual([false, true]);
});

test('a session that ends takes away the way back, and nothing else', async () => {
	// The order of the logins matters: known is signed in last and is the way back at first, and
	// next is what remains when its session ends.
	const [next, known] = [await openWorkspace(), await openWorkspace()];
	await signInTo(next);
	await signInTo(known);
	beginToAdd(known);
	const starts = count('APP_START');
	await known.forceLogout('alice');
	await until(({ server }) => server.previousServer === next.url);
	// The alert may come later than the change of previousServer, so it is waited for separately.
	await until(() => jest.mocked(alert).mock.lastCall);
	expect(count('APP_START')).toBe(starts);
	expect(jest.mocked(alert).mock.lastCall?.slice(0, 2)).toEqual(['localhost', expect.stringMatching(/logged out/)]);
	expect(isSignedInTo(known.url)).toBe(false);

	// The next launch goes where there is still a session.
	await startFlows();
	// Starts from what is stored on the device, where next is the one with a session left.
	store.dispatch(appInit());
	await until(isIn(next));
});

test('a workspace that is removed while another is on its way is no way back', async () => {
	const [next, known, added] = [await openWorkspace(), await openWorkspace(), await openWorkspace()];
	await signInTo(next);
	await signInTo(known);
	beginToAdd(known);
	// Connects the third workspace without signing in to it, so it can't become the way back
	// itself. That goes from known to next, and to null once no session is left.
	await add(added);
	await removeServer({ server: known.url });
	expect(store.getState().server.previousServer).toBe(next.url);
	await removeServer({ server: next.url });
	expect(store.getState().server.previousServer).toBeNull();
});

test('a workspace that is being removed can be entered no more, however slow it is', async () => {
	const [slow, current] = [await openWorkspace(), await openWorkspace()];
	await signInTo(slow);
	await signInTo(current);
	const answer = slow.traffic.holdNext('logout');
	// Not awaited yet, as the logout is held back. The session must be gone while the workspace
	// still owes its answer.
	const removed = removeServer({ server: slow.url });
	await until(() => slow.traffic.named('logout').length);
	expect(isSignedInTo(slow.url)).toBe(false);
	answer();
	await removed;
});

test('an address typed with capitals is the same workspace to links and to whoever types it anew', async () => {
	jest.spyOn(NavigationService, 'navigate').mockImplementation(() => {});
	const workspace = await openWorkspace();
	// Host names don't distinguish capitals, so this reaches the same workspace with a text that
	// differs from workspace.url.
	const typed = workspace.url.replace('localhost', 'LocalHost');
	store.dispatch(serverRequest(typed));
	await until(({ server, meteor }) => server.server === typed && server.connected && meteor.connected);
	store.dispatch(loginRequest({ user: 'alice', password: 'alice-demo' }));
	await until(isIn({ ...workspace, url: typed }));
	const starts = count('APP_START');
	store.dispatch(deepLinkingOpen({ kind: 'room', host: workspace.url }));
	// Both the link and this request carry the lower-case address. They have to be led back to the
	// typed one, which stays the selected server, and only one further APP_START may come of the
	// two.
	store.dispatch(serverRequest(workspace.url));
	await until(() => count('SERVER_SELECT_CANCEL') === 1);
	expect(store.getState().server.server).toBe(typed);
	expect(count('APP_START')).toBe(starts + 1);
});
