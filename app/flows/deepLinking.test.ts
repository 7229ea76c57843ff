/*
 * Follows links, external logins and call notifications from the dispatched action to the room,
 * question or message in which they end. The store, the flows and the workspaces run for real,
 * while the alert, the opening of rooms and the navigator are replaced by fakes that the tests
 * read and steer. Several tests call startFlows a second time to act as an app that starts again
 * with what the device has kept. Since the flows run in the background, a test has to wait for a
 * visible sign of one step before it takes the next.
 */
import { waitFor } from '@testing-library/dom';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { parseDeepLinking } from '@/lib/addresses/deepLinks';
import { NavigationService } from '@/lib/navigation/navigationService';
import { onNewServerRequest } from '@/lib/signals/newServerRequest';
import { endCall } from '@/platform/telephony';
import { alert } from '@/platform/window/alert';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { goRoom, navigateToRoom } from '@/services/rooms/goRoom';
import { issueExternalLoginToken } from '@/services/session/externalLoginToken';
import { deepLinkingClickCallPush, deepLinkingOpen, deepLinkingOpenCall } from '@/store/actions/deepLinking';
import { loginRequest } from '@/store/actions/login';
import { serverRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import type { RoomSeed } from '../../workspace/records/seeding';
import { openRealtime, signInAs } from '../../workspace/testing/client';
import { add, dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

// The rest of the module stays real. Only endCall is replaced, so that a test can see which call
// was ended.
jest.mock('@/platform/telephony', () => ({
	...jest.requireActual<object>('@/platform/telephony'),
	endCall: jest.fn()
}));
jest.mock('@/platform/window/alert');
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}), navigateToRoom: jest.fn() }));

/** What the navigator has drawn so far, and who waits for more. */
let front = '';
let draw: (() => void) | undefined;

beforeEach(async () => {
	jest.clearAllMocks();
	jest.mocked(alert).mockImplementation(() => {});
	front = 'DrawerNavigator';
	draw = undefined;
	const navigation = {
		isReady: () => true,
		dispatch() {},
		// Reports a single route with the name in front, read anew at each call. A test changes
		// the screen by setting front.
		getRootState: () => ({ type: 'stack', stale: false, routeNames: [front], routes: [{ name: front }] }),
		addListener(_: string, listener: () => void) {
			// Keeps the latest listener only. That draw is set also tells a test that somebody is
			// waiting for the navigator.
			draw = listener;
			return () => {};
		}
	};
	// Has to be in place before the flows start, since they may ask for the screen in front.
	NavigationService.navigationRef.current = navigation as unknown as typeof NavigationService.navigationRef.current;
	await startFlows();
});
afterEach(endFlows);

/**
 * The message is the alert's second argument, after the title.
 */
const told = () => jest.mocked(alert).mock.calls.map(([, message]) => message);
/**
 * Undefined until a room has been opened, so it serves as a condition to wait for as well as a
 * value to check.
 */
const opened = () => jest.mocked(goRoom).mock.lastCall?.[0];

/** Does what the screen for adding a workspace does when it is told an address. */
function listenAsScreen(): void {
	// Hears one address and then stops, so a test that adds another workspace has to call this
	// again. The listener reads stop, so it must not be called before the subscription has
	// returned.
	const stop = onNewServerRequest(server => {
		stop();
		store.dispatch(serverRequest(server));
	});
}

test.each([
	['a room nowhere', 'room?rid=GENERAL', ["This link doesn't lead to anything in the app."]],
	['an address without a workspace', 'room?host=localhost:9', [expect.stringContaining("can't be reached")]],
	['a login that nobody has begun', 'auth?type=oauth&credentialToken=made-up&credentialSecret=x', []],
	['a failed call that the app knows nothing of', 'room?voipAcceptFailed=true', [expect.stringContaining('link')]]
])('the app starts as usual after a link to %s', async (_, link, messages) => {
	store.dispatch(deepLinkingOpen(parseDeepLinking(link)));
	// Waits for the start and for the messages, as either may come first. The unknown login has no
	// message to wait for and must end without one.
	await until(({ app }) => app.ready && told().length === messages.length);
	expect(told()).toEqual(messages);
	expect(store.getState().app.root).toBe('outside');
	expect(dispatched).not.toContain('LOGIN_REQUEST');
});

test('an external login goes on with the token with which it was begun, once', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	const credentialToken = issueExternalLoginToken(43, workspace.url);
	const link = { kind: 'login', type: 'oauth', credentialToken, credentialSecret: 'secret' } as const;
	// Makes the workspace accept this token as alice's login, as if she had signed in at the
	// provider.
	workspace.records.externalLogins.set(credentialToken, 'alice');
	store.dispatch(deepLinkingOpen(link));
	// The same link again, as when it is delivered twice. The token must be used up by the first.
	store.dispatch(deepLinkingOpen(link));
	await until(isIn(workspace));
	// Other logins may go through the same method, so only those that carry oauth are counted.
	expect(workspace.traffic.named('login').filter(({ given }) => 'oauth' in (given as object))).toHaveLength(1);
});

test('what comes after somebody has signed in makes nobody else of them', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	const begin = () => {
		const credentialToken = issueExternalLoginToken(43, workspace.url);
		workspace.records.externalLogins.set(credentialToken, 'bob');
		return deepLinkingOpen({ kind: 'login', type: 'oauth', credentialToken, credentialSecret: 'secret' });
	};
	// Begun while nobody is signed in, but dispatched only after alice has signed in.
	const late = begin();
	// This one's answer is on its way, and so is a question.
	const answer = workspace.traffic.holdNext('login');
	store.dispatch(begin());
	// The held login has to be on its way before alice signs in, otherwise it wouldn't be late.
	await until(() => workspace.traffic.named('login').length);
	const { token } = await signInAs(workspace, 'bob');
	// A link with a token asks before it signs anybody in. This question stays open while alice
	// signs in.
	store.dispatch(deepLinkingOpen({ kind: 'room', host: workspace.url, token }));
	await until(() => told().length);
	await signInTo(workspace);

	answer();
	// The second button of the alert is the one that agrees.
	jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.();
	store.dispatch(late);
	// Nothing should happen, so there is no sign to wait for, and a fixed time gives a wrong login
	// the chance to show.
	await new Promise(resolve => setTimeout(resolve, 200));
	// The one request is alice's. Another would mean that the answer, the question or the late
	// link had gone on to sign bob in.
	expect(dispatched.filter(type => type === 'LOGIN_REQUEST')).toHaveLength(1);
	expect(store.getState().login.user.username).toBe('alice');
	// The connection keeps a user name of its own, so it could belong to bob while the store still
	// shows alice.
	expect(currentWorkspace()?.client.username).toBe('alice');
});

test('an external login also ends in an app that the system has closed meanwhile', async () => {
	const workspace = await openWorkspace();
	const credentialToken = issueExternalLoginToken(43, workspace.url);
	workspace.records.externalLogins.set(credentialToken, 'alice');
	listenAsScreen();
	// The workspace hasn't been added and the link names no host, so the address has to come from
	// what was issued with the token.
	store.dispatch(deepLinkingOpen({ kind: 'login', type: 'oauth', credentialToken, credentialSecret: 'secret' }));
	await until(isIn(workspace));
});

/**
 * Seen from alice, these are a public room she is in, a public one she isn't in, a private one she
 * is in and a private one closed to her.
 */
const rooms: RoomSeed[] = [
	{ _id: 'crew', name: 'crew', members: ['alice', 'bob'] },
	{ _id: 'open', name: 'open', members: ['bob'] },
	{ _id: 'cellar', name: 'cellar', type: 'p', members: ['alice', 'bob'] },
	{ _id: 'vault', name: 'vault', type: 'p', members: ['bob'] }
];

test('a link leads to any workspace: known or new, with a login or waiting for one', async () => {
	const known = await openWorkspace({ rooms });
	const fresh = await openWorkspace({ rooms });
	await signInTo(known);
	listenAsScreen();
	const { token } = await signInAs(fresh, 'bob');
	// The host comes without its scheme, so the flow has to complete the address before it can
	// compare or connect.
	const link = { kind: 'room', host: fresh.url.replace('http://', ''), token, path: 'channel/crew' } as const;
	store.dispatch(deepLinkingOpen(link));
	await until(() => told().length);
	// Nobody is signed in to an account of the sender's choice unasked.
	expect(dispatched.filter(type => type === 'LOGIN_REQUEST')).toHaveLength(1);
	// Agreeing to the question lets the login as bob go on, and the room follows after it.
	jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.();
	await until(isIn(fresh));
	await until(opened);
	expect(opened()).toMatchObject({ item: { rid: 'crew' } });
	expect(store.getState()).toMatchObject({
		login: { user: { username: 'bob' } },
		server: { previousServer: known.url }
	});

	// Alice's login to this workspace is still kept, so the invitation can be used without signing
	// in again.
	store.dispatch(deepLinkingOpen({ kind: 'invitation', host: known.url, invitation: 'abc' }));
	await until(isIn(known));
	await until(() => dispatched.includes('INVITE_LINKS_REQUEST'));

	const third = await openWorkspace();
	// The first listener stopped after the address of the second workspace, so the third needs a
	// new one.
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ kind: 'invitation', host: third.url, invitation: 'def' }));
	await until(({ server }) => server.server === third.url && server.connected);
	// Nobody is signed in here, so the invitation waits in the store instead of being sent.
	expect(store.getState()).toMatchObject({ app: { root: 'outside' }, inviteLinks: { token: 'def' } });
});

test('a link to a workspace where nobody is signed in yet goes on after the login', async () => {
	const workspace = await openWorkspace({ rooms });
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ kind: 'room', host: workspace.url, path: 'channel/open' }));
	// Both connections have to be up before the login is sent. The room from the link must be
	// remembered over this time.
	await until(({ server, meteor }) => server.connected && meteor.connected);
	store.dispatch(loginRequest({ user: 'alice', password: 'alice-demo' }));
	await until(opened);
	expect(opened()).toMatchObject({ item: { rid: 'open' } });
});

test('a notification leads into its room as soon as there is a screen for it', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	// Signing in to a second workspace makes it the current one, so the link also has to lead back
	// to the first.
	await signInTo(await openWorkspace());
	front = 'AuthLoading';
	store.dispatch(deepLinkingOpen({ kind: 'room', host: workspace.url, path: 'channel/crew' }));
	// The flow has reached the point where it waits for the navigator. Only now does it mean
	// something that no room has been opened.
	await until(() => draw);
	expect(goRoom).not.toHaveBeenCalled();
	// The name changes before the listener is called, because whoever is told looks at the state
	// of the navigator again.
	front = 'DrawerNavigator';
	draw?.();
	await until(opened);
	expect(opened()).toMatchObject({ item: { rid: 'crew' } });
});

test('an invitation is for its own workspace only', async () => {
	const [inviting, other] = [await openWorkspace(), await openWorkspace()];
	// While the workspace is out of reach, the link ends in a message. Its invitation must not be
	// left behind for the workspace that is signed in to next.
	await inviting.pause();
	store.dispatch(deepLinkingOpen({ kind: 'invitation', host: inviting.url, invitation: 'abc' }));
	await until(() => told().length);
	await signInTo(other);
	await inviting.resume();
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ kind: 'invitation', host: inviting.url, invitation: 'abc' }));
	// This time the workspace is reached and the invitation is kept, waiting for a login there.
	await until(({ server, inviteLinks }) => server.server === inviting.url && server.connected && inviteLinks.token);
	await signInTo(other);
	// Signing in elsewhere drops the waiting invitation. That no request was ever dispatched
	// covers the first attempt as well.
	expect(store.getState().inviteLinks.token).toBe('');
	expect(dispatched).not.toContain('INVITE_LINKS_REQUEST');
});

test('a login by a link that has expired says so, and the way back to the earlier workspace stays', async () => {
	const [known, fresh] = [await openWorkspace(), await openWorkspace()];
	await signInTo(known);
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ kind: 'room', host: fresh.url, token: 'expired' }));
	await until(() => told().length);
	jest.mocked(alert).mock.lastCall?.[2]?.[1]?.onPress?.();
	// The first message is the question whether to sign in, the second the refusal of the token.
	await until(() => told().length === 2);
	expect(told()[1]).toContain('expired');
	// The failed login leaves the app at the new workspace, but the earlier one must still be
	// noted, or there would be no way back.
	expect(store.getState().server).toMatchObject({ server: fresh.url, previousServer: known.url });
});

test.each([
	['a room', { path: 'channel/open' }, 'open', 0],
	['a room that the device knows', { rid: 'crew', path: 'channel/crew' }, 'crew', 1]
])('who has been signed out meanwhile gets to %s after signing in again', async (_, place, rid, openings) => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	// The room has to be in the database before the restart, because the second case opens it from
	// there.
	await waitFor(async () => expect(await getSubscriptionByRoomId('crew', activeDatabase())).toBeTruthy());
	// Starts the app again, so that the logout is met during the start and not in a running
	// session.
	await startFlows();
	workspace.forceLogout('alice');
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ kind: 'room', host: workspace.url, ...place }));
	await until(() => dispatched.includes('LOGOUT'));
	await until(({ server, meteor }) => server.connected && meteor.connected);
	// A room that the device knows opens at once, before the workspace refuses the old login,
	// which makes 1. A room known by its path alone has to wait, which makes 0. After signing in,
	// each case must bring one more opening.
	expect(goRoom).toHaveBeenCalledTimes(openings);
	store.dispatch(loginRequest({ user: 'alice', password: 'alice-demo' }));
	await until(() => jest.mocked(goRoom).mock.calls.length > openings);
	expect(opened()).toMatchObject({ item: { rid } });
	expect(told()).toEqual([expect.stringContaining('log in again')]);
});

test('who has to sign in again first still gets into the call that they have accepted in a notification', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	await until(() => dispatched.includes('ROOMS_SUCCESS'));
	await startFlows();
	// Ends alice's sessions at the workspace without telling the app, which finds out when it
	// tries to use its login.
	workspace.records.sessions.expireAll(workspace.records.people.named('alice')?._id ?? '');
	listenAsScreen();
	store.dispatch(deepLinkingClickCallPush({ host: workspace.url, rid: 'crew', callId: 'call', event: 'accept' }));
	await until(() => dispatched.includes('LOGOUT'));
	await until(({ server, meteor }) => server.connected && meteor.connected);
	store.dispatch(loginRequest({ user: 'alice', password: 'alice-demo' }));
	// The accepted call has to outlast the logout and the new login. The join is looked for at the
	// workspace, as that is what lets her in.
	await waitFor(() => expect(workspace.traffic.named('video-conference.join')).toHaveLength(1));
});

test('a room is found by its id or its path, and one that the user may not see is said to be missing', async () => {
	const workspace = await openWorkspace({ rooms });
	const { url: host, records } = workspace;
	await signInTo(workspace);
	const alice = records.people.named('alice');
	const own = alice && records.rooms.subscription(alice, 'cellar');
	// Hides the private room from alice's list, so that the link has to open it again.
	if (own) records.rooms.updateSubscription(own, { open: false });

	// The first has a message and a thread to jump to. In the second the id wins, since no room is
	// called any. The cellar comes twice, first while hidden and then when it is open again. The
	// last names a person instead of a room.
	const cases = [
		[{ path: 'channel/crew/thread/t1', messageId: 'm1' }, { rid: 'crew' }],
		[
			{ path: 'channel/any', rid: 'open' },
			{ rid: 'open', name: 'open' }
		],
		[{ path: 'group/cellar' }, { rid: 'cellar', t: 'p' }],
		[{ path: 'group/cellar' }, { rid: 'cellar', t: 'p' }],
		[{ path: 'direct/bob' }, { t: 'd', name: 'bob' }]
	] as const;
	for (const [index, [link, item]] of cases.entries()) {
		store.dispatch(deepLinkingOpen({ kind: 'room', host, ...link }));
		// The calls add up over the loop, so the link at index 2 is done when there are 3.
		await until(() => jest.mocked(goRoom).mock.calls.length > index);
		expect(opened()).toMatchObject({ item });
	}
	expect(jest.mocked(goRoom).mock.calls[0]?.[0]).toMatchObject({ jumpToMessageId: 'm1', jumpToThreadId: 't1' });
	// This is the same object that was closed above, so it shows the change made at the workspace.
	expect(own).toMatchObject({ open: true });

	// A private room without alice, a kind of room that doesn't exist, a path without a kind, and
	// a percent sign that can't be decoded. All get the same words, so the answer doesn't give
	// away that the vault exists.
	for (const [index, path] of ['group/vault', 'channels/crew', 'nowhere', 'channel/%'].entries()) {
		store.dispatch(deepLinkingOpen({ kind: 'room', host, path }));
		await until(() => told().length > index);
		expect(told()[index]).toContain('does not exist');
	}
	// None of the four refused paths has opened a room, so the count is still that of the cases.
	expect(goRoom).toHaveBeenCalledTimes(cases.length);
});

test('a room that the device knows opens at the start without a network', async () => {
	const workspace = await openWorkspace({ rooms });
	// As in a network of its own: other addresses are taken for secure ones.
	const url = workspace.url.replace('localhost', '127.0.0.1');
	await signInTo({ ...workspace, url });
	await waitFor(async () => expect(await getSubscriptionByRoomId('crew', activeDatabase())).toBeTruthy());
	// Paused before the flows start again, so this start can't get anything from the workspace.
	await workspace.pause();
	await startFlows();
	// The slash at the end must not keep the address from being recognised as the one that was
	// stored.
	store.dispatch(deepLinkingOpen({ kind: 'room', host: `${url}/`, rid: 'crew' }));
	await until(opened);
	expect(opened()).toMatchObject({ item: { rid: 'crew' } });
	// Shows that the room came from the device, since no login has succeeded.
	expect(store.getState().login.isAuthenticated).toBe(false);
});

test('a voice call that the device took in vain ends, and leads to whoever called', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	const { url: host } = workspace;
	// The link has no room id, so the direct conversation has to be found by the caller's name.
	store.dispatch(deepLinkingOpenCall({ host, callId: 'call', username: 'bob', voipAcceptFailed: true }));
	await until(opened);
	expect(opened()).toMatchObject({ item: { t: 'd', name: 'bob' } });
	expect(endCall).toHaveBeenCalledWith('call');
});

test('the notification of a call from nowhere starts the app', async () => {
	// Without a host there is no workspace to go to, and the app must still get past its loading
	// state.
	store.dispatch(deepLinkingClickCallPush({ rid: 'crew', event: 'accept' }));
	await until(({ app }) => app.ready && app.root === 'outside');
});

test.each([
	['decline', 'rejected'],
	['accept', 'accepted']
])('the notification of a conference call opens its room, and the caller hears of the "%s"', async (event, action) => {
	const talk: RoomSeed = { _id: 'talk', type: 'd', members: ['alice', 'bob'] };
	const workspace = await openWorkspace({ rooms: [talk] });
	// Bob calls from a client of his own. His realtime connection has to sign in separately from
	// the one that sends his requests.
	const bob = await openRealtime(workspace);
	const { userId, ask } = await signInAs(workspace, 'bob');
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
	await bob.call('login', { user: { username: 'bob' }, password: 'bob-demo' });
	// Subscribed before the call is answered, because the notification is sent to those who are
	// listening at that moment.
	await bob.subscribe('stream-notify-user', `${userId}/video-conference`);
	const { body } = await ask('POST', 'video-conference.start', { roomId: 'talk', allowRinging: true });
	const { callId } = body.data as { callId: string };
	const push = { host: workspace.url, rid: 'talk', callId, caller: { _id: userId }, event };
	store.dispatch(deepLinkingClickCallPush(push));
	// A refusal names the one whom it is for.
	const uid = event === 'decline' ? userId : store.getState().login.user.id;
	const params = { uid, rid: 'talk', callId };
	await bob.frame({ collection: 'stream-notify-user', fields: { args: [{ action, params }] } });
	// Checked for both events, so declining leads into the room too. This way goes through
	// navigateToRoom and not goRoom.
	expect(navigateToRoom).toHaveBeenCalledWith(
		expect.objectContaining({ item: expect.objectContaining({ rid: 'talk' }) })
	);
	bob.close();
});
