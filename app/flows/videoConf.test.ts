/*
 * Plays video calls between alice, who uses the app, and bob, whose side the test plays by hand.
 * Bob acts through the workspace's API and hears alice through the frames on his phone's
 * connection; what alice is told goes straight into her stream with `tellAlice`. Her app reaches
 * the workspace through a network that can go silent, so lost and dead connections can be tried
 * without touching bob's. Results are read from `videoConf` in the store, from the requests the
 * workspace has noted and from the mocked navigation. Long waits of the flows are cut down with
 * `shorten`, which goes by their exact length in milliseconds.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { NavigationService } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { alert } from '@/platform/window/alert';
import { videoConferenceGetCapabilities } from '@/server/calls/videoConference';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { disconnect } from '@/services/session/connect';
import { background, foreground } from '@/store/actions/appState';
import { acceptCall, cancelCall, initVideoCall } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { CallStatus } from '../../workspace/records/conferences';
import type { RoomSeed } from '../../workspace/records/seeding';
import type { Workspace, WorkspaceOptions } from '../../workspace/startWorkspace';
import { openRealtime, type SignedIn, signInAs } from '../../workspace/testing/client';
import { type Network, openNetwork } from '../../workspace/testing/network';
import { endFlows, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/window/alert');

/**
 * Alice shares a direct room with bob and another with eve, so two people can ring her. The crew
 * is for calls that concern a group.
 */
const rooms: RoomSeed[] = [
	{ _id: 'talk', type: 'd', members: ['alice', 'bob'] },
	{ _id: 'other', type: 'd', members: ['alice', 'eve'] },
	{ _id: 'crew', name: 'crew', members: ['bob', 'alice', 'eve'] }
];
const people = ['alice', 'bob', 'eve'].map(username => ({ username, password: `${username}-demo` }));

let workspace: Workspace;
/** Alice's. */
let network: Network;
let bob: SignedIn;
/**
 * Bob's realtime connection. Its frames pile up over a whole test, so the counts taken from them
 * do too.
 */
let phone: Awaited<ReturnType<typeof openRealtime>>;
let navigate: jest.SpyInstance;

/** Alice uses the app; bob answers by hand. */
async function begin(options: WorkspaceOptions = {}): Promise<void> {
	workspace = await openWorkspace({ rooms, people, ...options });
	bob = await signInAs(workspace, 'bob');
	phone = await openRealtime(workspace, bob.token);
	// Bob listens before alice signs in, so nothing that her app sends him can be missed.
	await phone.subscribe('stream-notify-user', `${bob.userId}/video-conference`);
	network = await openNetwork(workspace);
	// Only the address is swapped: alice goes through the network, while bob speaks to the
	// workspace directly.
	await signInTo({ ...workspace, url: network.url });
	// Before the app has subscribed, whatever `tellAlice` publishes would reach nobody.
	await until(listens);
	// The room has to be in alice's database too, which may come later than the sign-in.
	while (!(await getSubscriptionByRoomId('talk', activeDatabase()))) await pause(20);
	// Signing in may have navigated, and the tests count navigations from here.
	navigate.mockClear();
}

beforeEach(async () => {
	jest.mocked(alert).mockReset();
	await startFlows();
	// No screen is opened. `endFlows` restores all mocks, so the spy has to be set again for each
	// test.
	navigate = jest.spyOn(NavigationService, 'navigate').mockReturnValue();
});
afterEach(async () => {
	phone.close();
	await endFlows();
	// Closed last, since the app still disconnects through it in `endFlows`.
	network.close();
});

const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time));
const aliceId = () => store.getState().login.user.id ?? '';
/**
 * Asks the workspace rather than the app, because what counts is that the subscription has arrived
 * there.
 */
const listens = () =>
	workspace.records.streams
		.connectionsOf(aliceId())
		.some(connection => connection.listensTo('stream-notify-user', `${aliceId()}/video-conference`));

const calls = () => store.getState().videoConf.calls;
/**
 * Bob's joins are noted here as well as alice's, so tests in which he joins look at the last one.
 */
const joins = () => workspace.traffic.named('video-conference.join').map(({ given }) => given);
/** Whatever anybody may write there, past the workspace's own checks. */
const tellAlice = (action: unknown, params: object) =>
	workspace.records.streams.publishToPerson(aliceId(), 'video-conference', { action, params });
/**
 * Looks for the action in the text of each frame, wherever it is nested. Counts how often bob has
 * heard it since the test began.
 */
const heard = (action: string) =>
	phone.frames.filter(({ fields }) => JSON.stringify(fields ?? '').includes(`"action":"${action}"`));

/**
 * Begins a call in the workspace and gives its id. The ring is a message of its own, which a test
 * sends with `tellAlice` when it wants one.
 */
async function start({ ask }: SignedIn, roomId = 'talk'): Promise<string> {
	const { body } = await ask('POST', 'video-conference.start', { roomId, allowRinging: true });
	return (body.data as { callId: string }).callId;
}

/** Alice presses "Call", and bob hears it. */
async function callBob(): Promise<{ callId: string; rid: string; uid: string }> {
	store.dispatch(initVideoCall({ rid: 'talk', direct: true, cam: true, mic: false }));
	await until(() => heard('call').length === 1);
	// The person named is bob, as in the messages that he would send about this call.
	return { callId: calls()[0]?.callId ?? '', rid: 'talk', uid: bob.userId };
}

test('whoever is rung up accepts and goes in as they have set camera and microphone', async () => {
	await begin();
	const callId = await start(bob);
	const ring = () => tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
	ring();
	ring();
	await until(({ videoConf }) => videoConf.calls.length);
	// Two rings for the same call leave one entry.
	expect(calls()).toEqual([{ callId, rid: 'talk', uid: bob.userId, action: 'call' }]);

	store.dispatch(acceptCall({ callId, cam: true, mic: false }));
	await phone.frame({ fields: { args: [{ action: 'accepted', params: { callId, uid: aliceId(), rid: 'talk' } }] } });
	// Accepting alone doesn't take alice in: she waits for bob's confirmation.
	expect(joins()).toEqual([]);
	// Bob hasn't heard it.
	ring();
	// Bob rings again although alice has accepted, so her app has to repeat the answer rather than
	// ring anew.
	await until(() => heard('accepted').length > 1);
	const confirm = () => tellAlice('confirmed', { callId, rid: 'talk', uid: bob.userId });
	confirm();
	confirm();
	await until(() => navigate.mock.calls.length);
	// Confirmed twice, joined once, with the camera and microphone given on accepting.
	expect(joins()).toEqual([{ callId, state: { cam: true, mic: false } }]);
	expect(navigate).toHaveBeenCalledWith('JitsiMeetView', expect.objectContaining({ callId, videoConf: true }));
	expect(calls()).toEqual([]);

	// Bob has given up by then, and alice would be alone there.
	const route = { key: '', name: 'JitsiMeetView', params: { callId } };
	// The app leaves a call only if that call is on the screen, so the current route has to carry
	// its id.
	jest.spyOn(NavigationService, 'getCurrentRoute').mockReturnValue(route);
	const back = jest.spyOn(NavigationService, 'back').mockReturnValue();
	tellAlice('canceled', { callId, rid: 'talk', uid: aliceId() });
	await until(() => back.mock.calls.length);
});

test('who accepts in vain hears of it, and stops ringing back', async () => {
	await begin();
	// Bob never confirms, so alice's answer runs into this wait of 20 seconds, here 200
	// milliseconds.
	shorten({ 20000: 200 });
	const own = await callBob();
	const callId = await start(bob);
	tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
	await until(({ videoConf }) => videoConf.calls.length === 2);
	const toast = jest.fn();
	EventEmitter.on('Toast', toast);
	store.dispatch(acceptCall({ callId }));
	// Accepting doesn't end her own call yet: it may still be the one that both end up in.
	expect(calls()).toMatchObject([{ callId: own.callId }, { callId, action: 'accepted' }]);
	await until(() => toast.mock.calls.length);
	expect(store.getState().videoConf).toEqual({ calling: false, calls: [] });
	expect(toast.mock.lastCall).toEqual([{ message: 'Missed call' }]);
	// Her own call is over in the workspace too, not just in the store.
	await until(() => workspace.records.conferences.find(own.callId).endedAt);
});

test.each([true, false])(
	'two who accept each other at the same time are in one call: the own one is %s',
	async isOwn => {
		await begin();
		const own = await callBob();
		// The ids decide, and they are random.
		let callId = await start(bob);
		// The smaller id wins. For an own call `b` to win, bob's has to be something like `c`, so
		// he starts new ones until the order fits.
		while (own.callId < callId !== isOwn) callId = await start(bob);
		tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
		await until(({ videoConf }) => videoConf.calls.length === 2);
		store.dispatch(acceptCall({ callId }));
		tellAlice('accepted', own);
		// If her own call wins, alice is the caller: she confirms, and follows once bob has
		// joined. Otherwise she is the one called: she accepts, and goes in when bob confirms.
		if (isOwn) {
			await until(() => heard('confirmed').length === 1);
			await bob.ask('POST', 'video-conference.join', { callId: own.callId, state: { cam: false, mic: true } });
		} else {
			await until(() => heard('accepted').length === 1);
			tellAlice('confirmed', { callId, rid: 'talk', uid: bob.userId });
		}
		await until(() => navigate.mock.calls.length);
		expect(joins().at(-1)).toMatchObject({ callId: isOwn ? own.callId : callId });
		expect([heard('confirmed').length, store.getState().videoConf]).toEqual([
			isOwn ? 1 : 0,
			{ calling: false, calls: [] }
		]);
	}
);

test('what is said while the connection is lost counts afterwards', async () => {
	await begin();
	// Until a lost connection opens again.
	shorten({ 5000: 50 });
	// Closes alice's connections from the workspace's side and returns once her app has noticed.
	const cut = async () => {
		for (const connection of workspace.records.streams.connectionsOf(aliceId())) connection.close();
		await until(({ meteor }) => !meteor.connected);
	};
	const own = await callBob();
	tellAlice('accepted', own);
	await until(() => heard('confirmed').length === 1);
	await cut();
	// The confirmation goes out again after the reconnection, since bob may have missed the first.
	await until(() => heard('confirmed').length === 2);
	await cut();
	// Bob joins while alice is cut off, so she has to find that out once she is back.
	await bob.ask('POST', 'video-conference.join', { callId: own.callId, state: { cam: false, mic: true } });
	await until(() => navigate.mock.calls.length);
	expect(joins().at(-1)).toMatchObject({ callId: own.callId });

	const [given, answered] = [await start(bob), await start(bob)];
	const ring = (callId: string) => tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
	ring(given);
	await until(({ videoConf }) => videoConf.calls.length);
	await cut();
	// Nobody tells alice of this while she is away; the ring has to go because the call is over
	// when the app looks again.
	await bob.ask('POST', 'video-conference.cancel', { callId: given });
	await until(({ videoConf }) => !videoConf.calls.length);

	ring(answered);
	await until(({ videoConf }) => videoConf.calls.length);
	await cut();
	// The answer is given without a connection and has to reach bob after the next one opens.
	store.dispatch(acceptCall({ callId: answered }));
	await until(() => heard('accepted').length);
});

test('it rings on after a lost connection', async () => {
	await begin();
	shorten({ 3000: 100, 5000: 50 });
	await callBob();
	// The connection breaks on the next message that the app sends to bob, in the midst of
	// ringing.
	workspace.traffic.cutOffNext('stream-notify-user');
	await until(({ meteor }) => !meteor.connected);
	// The rings so far are counted after the break, so a higher number can only come from a new
	// connection.
	const { length } = heard('call');
	await until(() => heard('call').length > length);
	expect([store.getState().videoConf.calling, jest.mocked(alert).mock.calls]).toEqual([true, []]);
});

test('an answer that a dead connection has swallowed is given again', async () => {
	await begin();
	const callId = await start(bob);
	tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
	await until(({ videoConf }) => videoConf.calls.length);
	shorten({ 2000: 200 });
	// The network works again at once, but the connection that was open is dead and the app has
	// yet to notice. The answer below goes out on it.
	network.goSilent();
	network.comeBack();
	store.dispatch(acceptCall({ callId }));
	await until(() => heard('accepted').length);
});

test('an answer is repeated until the caller confirms it', async () => {
	await begin();
	const callId = await start(bob);
	const ring = { callId, rid: 'talk', uid: bob.userId };
	tellAlice('call', ring);
	await until(({ videoConf }) => videoConf.calls.length);
	shorten({ 3000: 100 });
	store.dispatch(acceptCall({ callId }));
	// What bob has said to the first is lost.
	await until(() => heard('accepted').length > 1);
	tellAlice('confirmed', ring);
	await until(() => navigate.mock.calls.length);
});

test('whoever goes in just as the network dies gets in once it is back', async () => {
	await begin();
	const callId = await start(bob);
	const ring = { callId, rid: 'talk', uid: bob.userId };
	tellAlice('call', ring);
	await until(({ videoConf }) => videoConf.calls.length);
	store.dispatch(acceptCall({ callId }));
	await until(() => heard('accepted').length);
	shorten({ 5000: 200, 2000: 200 });
	// The workspace takes the join, but its answer stays away. So the network dies when the app
	// can't know whether it is in.
	workspace.traffic.holdNextAnswer('video-conference.join');
	tellAlice('confirmed', ring);
	await until(() => joins().length);
	network.goSilent();
	network.comeBack();
	// An alert ends the wait too, so a failure shows at the next line rather than after the full
	// time limit.
	await until(() => navigate.mock.calls.length || jest.mocked(alert).mock.calls.length);
	expect(jest.mocked(alert).mock.calls).toEqual([]);
});

test('who wants to call on a dead connection needs no patience', async () => {
	await begin();
	shorten({ 5000: 50, 2000: 200 });
	network.goSilent();
	network.comeBack();
	// The question is asked right on the dead connection and has to be answered over another. The
	// test has 15 seconds in all.
	const { providerName } = await videoConferenceGetCapabilities(connectedWorkspace());
	expect(providerName).toBe('jitsi');
}, 15_000);

test('a ring that is taken back before the app knows whose it is never comes up', async () => {
	await begin();
	const ring = { callId: await start(bob), rid: 'talk', uid: bob.userId };
	// The app asks the workspace about a ring before it shows it. Holding that answer opens a gap
	// in which the ring can be taken back.
	const release = workspace.traffic.holdNextAnswer('video-conference.info');
	tellAlice('call', ring);
	await until(() => workspace.traffic.named('video-conference.info').length);
	tellAlice('canceled', ring);
	await pause(50);
	release();
	// That nothing comes can't be waited for, so the test gives a late ring some time to appear.
	await pause(200);
	expect(calls()).toEqual([]);
});

test('a declined ring is over on both sides, also when the caller has not heard of it', async () => {
	await begin();
	const callId = await start(bob);
	const ring = () => tellAlice('call', { callId, rid: 'talk', uid: bob.userId });
	ring();
	await until(({ videoConf }) => videoConf.calls.length);
	// For a ring that has not been accepted, cancelling means declining: bob hears `rejected`.
	store.dispatch(cancelCall({ callId }));
	await phone.frame({ fields: { args: [{ action: 'rejected', params: { callId, uid: bob.userId, rid: 'talk' } }] } });
	ring();
	// The repeated ring is answered with another refusal and is not shown again.
	await until(() => heard('rejected').length === 2);
	expect(calls()).toEqual([]);
});

test('nothing rings but calls that the workspace knows of, for the user, from whom it says', async () => {
	await begin();
	const eve = await signInAs(workspace, 'eve');
	const [over, group, own] = [await start(bob), await start(bob, 'crew'), await start(eve, 'other')];
	await bob.ask('POST', 'video-conference.cancel', { callId: over });
	const uid = bob.userId;
	// None of these may ring: an unknown call, one that is over, one in a group, one that belongs
	// to another room and one without an id.
	for (const params of [
		{ callId: 'made-up', rid: 'talk', uid },
		{ callId: over, rid: 'talk', uid },
		{ callId: group, rid: 'crew', uid },
		{ callId: own, rid: 'talk', uid },
		{ callId: '', rid: 'talk', uid }
	])
		tellAlice('call', params);
	// None of these actions begins a ring, not even for a real call. One is a name that every
	// object inherits, and one isn't a string.
	for (const action of ['hasOwnProperty', 'confirmed', 'join', 'accepted', 'canceled', 'end', 'rejected', 7]) {
		tellAlice(action, { callId: own, rid: 'other', uid });
	}
	// Under another's name: the workspace's word counts.
	tellAlice('call', { callId: own, rid: 'other', uid });
	await until(({ videoConf }) => videoConf.calls.length);
	// Time for the refused ones to appear late, after the valid one has.
	await pause(300);
	// The caller is eve, as the workspace says, although the message named bob.
	expect(calls()).toEqual([{ callId: own, rid: 'other', uid: eve.userId, action: 'call' }]);
	expect(joins()).toEqual([]);
});

test('one rings at a time, and not for ever, nor while nobody looks', async () => {
	await begin();
	// A ring that nobody answers or takes back ends after 30 seconds, here 600 milliseconds.
	shorten({ 30000: 600 });
	const eve = await signInAs(workspace, 'eve');
	const [first, second] = [await start(bob), await start(eve, 'other')];
	store.dispatch(background());
	tellAlice('call', { callId: first, rid: 'talk', uid: bob.userId });
	await pause(300);
	store.dispatch(foreground());
	// A ring that came in the background is dropped, not kept for the return.
	expect(calls()).toEqual([]);

	tellAlice('call', { callId: first, rid: 'talk', uid: bob.userId });
	await until(({ videoConf }) => videoConf.calls.length);
	tellAlice('call', { callId: second, rid: 'other', uid: eve.userId });
	await pause(100);
	// The second caller is passed over while the first still rings, and has to ring again later.
	expect(calls().map(({ callId }) => callId)).toEqual([first]);
	// The word that bob has given up is lost.
	await until(({ videoConf }) => !videoConf.calls.length);
	tellAlice('call', { callId: second, rid: 'other', uid: eve.userId });
	await until(({ videoConf }) => videoConf.calls[0]?.callId === second);
});

test('the caller confirms whom they have called, whoever says to have accepted, and goes in when told', async () => {
	await begin();
	const own = await callBob();
	// A refusal of some other call must leave the present one alone.
	tellAlice('rejected', { ...own, callId: 'an earlier one' });
	tellAlice('accepted', { ...own, uid: 'eve' });
	tellAlice('accepted', own);
	// Both confirmations reach bob's phone: they go to the person who was called, not to the one
	// named in the message.
	await until(() => heard('confirmed').length === 2);
	// Confirming isn't going in. Alice goes on calling until bob has joined.
	expect(store.getState().videoConf).toMatchObject({ calling: true, calls: [{ action: 'accepted' }] });

	await bob.ask('POST', 'video-conference.join', { callId: own.callId, state: { cam: false, mic: true } });
	await until(() => navigate.mock.calls.length);
	// The settings are those with which alice pressed "Call" in `callBob`.
	expect(joins().at(-1)).toEqual({ callId: own.callId, state: { cam: true, mic: false } });
	expect(store.getState().videoConf).toEqual({ calling: false, calls: [] });
	// Going in ends the ringing but must not cancel the call that both are now in.
	expect(workspace.traffic.named('video-conference.cancel')).toEqual([]);
});

// The last value says whether bob has to hear `canceled` and the workspace has to mark the call as
// declined. It is false where the call is already over elsewhere or the connection is gone.
test.each<[string, (own: { callId: string; rid: string; uid: string }) => unknown, boolean]>([
	['is refused', own => tellAlice('rejected', own), true],
	['is taken back', () => store.dispatch(cancelCall({})), true],
	['is over elsewhere', own => tellAlice('end', own), false],
	['gets no answer', () => {}, true],
	['loses its workspace', () => disconnect(), false]
])('nobody goes on calling when a call %s', async (_, end, isCancelled) => {
	await begin();
	// Matters for the call without an answer, which would otherwise ring for 27 seconds.
	shorten({ 27000: 500 });
	const own = await callBob();
	end(own);
	await until(({ videoConf }) => !videoConf.calling && !videoConf.calls.length);
	if (isCancelled) {
		await until(() => heard('canceled').length === 1);
		await until(() => workspace.records.conferences.find(own.callId).status === CallStatus.declined);
	}
	expect(navigate).not.toHaveBeenCalled();
});

test('an accepted call can still be taken back, and ends when the other side never comes', async () => {
	await begin();
	// Once confirmed, alice waits 30 seconds for bob to join, here half a second.
	shorten({ 30000: 500 });
	const first = await callBob();
	tellAlice('accepted', first);
	await until(() => heard('confirmed').length === 1);
	// Without an id it is her own call that is taken back.
	store.dispatch(cancelCall({}));
	await until(() => heard('canceled').length === 1);

	// `callBob` won't do here: it waits for exactly one `call` frame, and those of the first call
	// are still counted.
	store.dispatch(initVideoCall({ rid: 'talk', direct: true, cam: false, mic: true }));
	await until(({ videoConf }) => videoConf.calls.length);
	tellAlice('accepted', { ...first, callId: calls()[0]?.callId });
	await until(({ videoConf }) => !videoConf.calling && !videoConf.calls.length);
	// The count includes the first call, so the second makes it two.
	await until(() => heard('canceled').length === 2);
});

test('a call taken back before the workspace has begun it rings nobody', async () => {
	await begin();
	// Until this answer comes the app has no id for the call, and so nothing it could cancel in
	// the workspace.
	const release = workspace.traffic.holdNextAnswer('video-conference.start');
	store.dispatch(initVideoCall({ rid: 'talk', direct: true, cam: false, mic: true }));
	await until(() => workspace.traffic.named('video-conference.start').length === 1);
	store.dispatch(cancelCall({}));
	// The user is done at once, without waiting for the workspace.
	expect(store.getState().videoConf.calling).toBe(false);
	release();
	// The call has begun there after all, so the app cancels it as soon as it learns the id.
	await until(() => workspace.traffic.named('video-conference.cancel').length === 1);
	expect([calls(), heard('call')]).toEqual([[], []]);
});

test('a room meets at once', async () => {
	await begin();
	// Not a direct call, so nobody is rung up and alice goes in without waiting for an answer.
	store.dispatch(initVideoCall({ rid: 'crew', direct: false, cam: false, mic: true }));
	await until(() => navigate.mock.calls.length);
	expect([calls(), store.getState().videoConf.calling, heard('call')]).toEqual([[], false, []]);
});

test.each<[string, WorkspaceOptions]>([
	['without a provider', { noConferences: 'no-active-video-conf-provider' }],
	['before 5.0.0 without conferences', { version: '4.8.0' }]
])('a call that can not begin says so: %s', async (_, options) => {
	await begin(options);
	store.dispatch(initVideoCall({ rid: 'talk', direct: true, cam: false, mic: true }));
	await until(() => jest.mocked(alert).mock.calls.length);
	expect(jest.mocked(alert).mock.lastCall?.[1]).toBe('Error starting video call');
	// The alert alone isn't enough: the app must also stop calling, or the user would be stuck in
	// a call that never began.
	await until(({ videoConf }) => !videoConf.calling);
	expect(navigate).not.toHaveBeenCalled();
});
