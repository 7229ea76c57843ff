import database from '@/database/manager';
import UserPreferences from '@/database/userPreferences';
import { Sdk } from '@/server/service';
import { isSignedInTo } from '@/services/storedSession';
import { inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { loginRequest } from '@/store/actions/login';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { Refusal } from '../../workspace/server/refusal';
import { add, dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(async () => {
	await endFlows();
	jest.restoreAllMocks();
});

const alice = { user: 'alice', password: 'alice-demo' };

/** Makes a wait of the flows shorter. */
function shorten(wait: number, to: number): void {
	const start = setTimeout;
	jest
		.spyOn(window, 'setTimeout')
		.mockImplementation(((callback: () => void, time: number, ...rest: []) =>
			start(callback, time === wait ? to : time, ...rest)) as typeof setTimeout);
}

test('a wrong password is told, and the next try may succeed', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	store.dispatch(loginRequest({ ...alice, password: 'wrong' }));
	await until(({ login }) => login.failure);
	expect(store.getState()).toMatchObject({
		login: { isFetching: false, isAuthenticated: false, error: { status: 401, data: { error: 'user-not-found' } } },
		app: { root: 'outside' }
	});
	expect(isSignedInTo(workspace.url)).toBe(false);

	store.dispatch(inviteLinksSetToken('invited'));
	store.dispatch(loginRequest(alice, false, { team: 'blue' }));
	await until(isIn(workspace));
	await until(() => dispatched.includes('INVITE_LINKS_REQUEST'));
	const [remembered] = await database.servers.get('servers_history').query().fetch();
	expect(remembered).toMatchObject({ username: 'alice' });
	expect(workspace.traffic.named('users.updateOwnBasicInfo')).toMatchObject([
		{ given: { data: {}, customFields: { team: 'blue' } } }
	]);
});

test('an account without a user name has to choose one, and is not stored before that', async () => {
	const workspace = await openWorkspace({ people: [{ email: 'new@example.com', password: 'new' }] });
	await add(workspace);
	store.dispatch(loginRequest({ user: 'new@example.com', password: 'new' }));
	await until(({ app }) => app.root === 'setUsername');
	expect(store.getState().login.user.token).toBe(Sdk.current?.currentLogin?.authToken);
	expect([dispatched.includes('LOGIN_SUCCESS'), isSignedInTo(workspace.url)]).toEqual([false, false]);
});

test('a workspace that is only starting gets the stored login once more', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	shorten(5000, 20);
	workspace.traffic.refuseNext('login', new Refusal('busy', 'Not ready', 503));
	await Sdk.current?.ddp.reopenNow();
	await until(({ login }) => login.failure);
	await until(isIn(workspace));
});

test.each([
	['soon', 10_000],
	['later', 30]
])('who switches %s after a login stays in the other workspace', async (_, settlesAfter) => {
	const other = await openWorkspace();
	const left = await openWorkspace();
	await signInTo(other, 'bob');
	await add(left);
	shorten(2000, settlesAfter);
	left.traffic.latency = 100;
	store.dispatch(loginRequest(alice));
	await until(() => left.traffic.named('permissions.listAll').length);
	await new Promise(resolve => setTimeout(resolve, 50));

	store.dispatch(selectServerRequest(other.url, '8.4.0', true, true));
	await until(isIn(other));
	await new Promise(resolve => setTimeout(resolve, 150));
	expect(isIn(other)(store.getState())).toBe(true);
	expect(store.getState().login.user).toMatchObject({ username: 'bob' });
	expect(UserPreferences.getString('currentServer')).toBe(other.url);
	expect(isSignedInTo(left.url)).toBe(false);
});
