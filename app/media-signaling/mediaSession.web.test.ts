/*
 * Runs the app's voice calls against a workspace started for each test, with doubles for the
 * alerts, the end tone, the telephony, the peers and the navigation. Alice is the user of the app;
 * bob, carol and further devices of alice's are opened beside it and act through their own
 * sessions. A test signs in with begin, places or receives calls, and waits with soon until the
 * state it needs is there. It then compares the call store and the ringing calls with what the
 * other device sees and what the user was told. Failures are made by replacing single methods of
 * the connection or of the workspace.
 */
import { NavigationService } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import * as platformDevice from '@/platform/device';
import * as recording from '@/platform/sound/recording';
import type { TelephonyListeners } from '@/platform/telephony';
import { setTestDouble } from '@/platform/testDoubles';
import { alert } from '@/platform/window/alert';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { connectSuccess, disconnect } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { Refusal } from '../../workspace/server/refusal';
import type { Workspace } from '../../workspace/startWorkspace';
import { acceptNativeCallWithReadiness } from './acceptNativeCall';
import { useCallStore } from './callStore';
import { mediaSessionInstance } from './mediaSession';
import { useRingingCalls } from './ringingCalls';
import { type Device, openDevice, soon } from './testDevice';
import { installPeers, microphones, peers } from './testPeers';

jest.mock('@/platform/window/alert');
// The end has to come in a later turn: onEnd in playCallEndedSound clears a timer that is declared
// only after startTone has returned. It also frees the lock there, so the next call's end isn't
// held up by this one.
jest.mock('@/platform/sound/tones', () => ({
	startTone: (_: number, { onEnd }: { onEnd: () => void }) => setTimeout(onEnd, 0)
}));

let workspace: Workspace;
let bob: Device;
/** The screens that the user sees, the last one in front. */
let screens: string[];
/**
 * Set while the app listens to the telephony, so that a test can speak for the device.
 */
let listeners: TelephonyListeners | undefined;
/** It also tells of the ends that the app itself has asked for, as devices do. */
const device = {
	announceCall: jest.fn(),
	// The report comes in a later turn, when the app may have finished its own clean-up or stopped
	// listening, hence the optional call.
	endCall: (callId: string) => setTimeout(() => listeners?.onEnd(callId), 0),
	listenToTelephony(given: TelephonyListeners) {
		listeners = given;
		return () => {
			listeners = undefined;
		};
	}
};

beforeEach(async () => {
	// The mocked alert and announceCall live as long as the module, so their counts would
	// otherwise run on from one test into the next.
	jest.clearAllMocks();
	installPeers();
	setTestDouble('telephony', device);
	screens = ['RoomsListView'];
	const name = () => ({ key: '', name: screens.at(-1) ?? '' });
	// Reads the end of the list at each call, so the current route follows what navigate pushes
	// and back pops below.
	jest.spyOn(NavigationService, 'getCurrentRoute').mockImplementation(name);
	jest.spyOn(NavigationService, 'back').mockImplementation(() => void screens.pop());
	// A root that is ready and knows CallView, since callScreen.open waits for both before it
	// shows the call.
	const root = { type: 'stack', stale: false, routeNames: ['CallView'], routes: [{}] };
	Object.assign(NavigationService.navigationRef, { current: { isReady: () => true, getRootState: () => root } });
	jest.spyOn(NavigationService, 'navigate').mockImplementation(name => void screens.push(name));

	const people = ['alice', 'bob', 'carol'].map(username => ({ username, password: `${username}-demo` }));
	const permissions = { 'allow-internal-voice-calls': ['user'] };
	workspace = await startSession({ people, permissions });
	bob = await openDevice(workspace, 'bob');
});

afterEach(async () => {
	// Comes before the workspace is shut down, because the session tells the other side over the
	// connection that is still open. It also empties the call store, which the tests share.
	void mediaSessionInstance.reset();
	bob.close();
	await endSession(workspace);
});

/** As the flows do after a login. */
async function begin(): Promise<string> {
	await signIn('alice');
	// Without these two actions the login doesn't count as ready, and startCall would only tell
	// the user that the app is still connecting.
	store.dispatch(loginSuccess(store.getState().login.user as LoginUser));
	store.dispatch(connectSuccess());
	const { id = '' } = connectedWorkspace().user;
	await mediaSessionInstance.init(id);
	return id;
}

/** As after a lost connection. */
async function signInAgain(): Promise<void> {
	const { client } = connectedWorkspace();
	// Uses the token that the client still holds. The voice session isn't started anew, so
	// whatever it has kept for the workspace must go out from the same session.
	await client.resume({ token: client.currentLogin?.authToken ?? '' });
}

const bound = () => useCallStore.getState();
/**
 * The second argument of alert is its message; the title before it is left out.
 */
const told = () => jest.mocked(alert).mock.calls.map(([, message]) => message);

/** Until both hear each other. */
async function call(): Promise<void> {
	await mediaSessionInstance.startCall(bob.userId, 'user');
	// Takes bob's latest call, as some tests call him several times.
	await soon(() => bound().call && bob.calls.at(-1)?.state === 'ringing');
	bob.calls.at(-1)?.accept();
	// The state alone may turn active before sound flows, so the two newest peers, one for either
	// end, must hear as well.
	await soon(() => bound().callState === 'active' && peers.slice(-2).every(({ hears }) => hears));
}

async function ringFrom(caller: Device, userId: string): Promise<string> {
	// The mark for the wait: with one call ringing already, length is 1 and the wait ends once
	// there are 2, so the last entry is the new call.
	const { length } = useRingingCalls.getState().calls;
	caller.session.startCall('user', userId);
	await soon(() => useRingingCalls.getState().calls.length > length);
	return useRingingCalls.getState().calls.at(-1)?.callId ?? '';
}

test('a call opens its screen, and its end closes only that', async () => {
	await begin();
	await call();
	await soon(() => screens.length === 2);
	expect(bound()).toMatchObject({ direction: 'outgoing', contact: { username: 'bob' }, isMuted: false });
	bound().toggleMute();
	// Both flags are read with no wait after toggleMute, so the call's own event and the news for
	// bob's side must have come within the same turn.
	expect([bound().isMuted, bob.calls[0]?.media.remoteMute]).toEqual([true, false]);
	bound().endCall();
	await soon(() => bob.calls[0]?.isOver());
	// The ended track shows that the microphone has been given back, and the one screen left is
	// the one that was there before the call.
	expect([screens, bound().call, microphones.at(-1)?.readyState]).toEqual([['RoomsListView'], null, 'ended']);

	await call();
	await soon(() => screens.length === 2);
	// The user has gone on from the call's screen, so callScreen.close finds another route in
	// front and must not go back from it.
	screens.push('RoomView');
	bob.calls[1]?.hangup();
	await soon(() => !bound().call);
	expect(screens.at(-1)).toBe('RoomView');
});

test('who rings is answered or refused, and one conversation ends before the next', async () => {
	const id = await begin();
	workspace.records.voiceCalls.callWaiting = true;
	const carol = await openDevice(workspace, 'carol');
	// Here endCall refuses a call that still rings. Bob's next call is therefore the second in his
	// list, at index 1.
	mediaSessionInstance.endCall(await ringFrom(bob, id));
	await soon(() => bob.calls[0]?.isOver());
	await mediaSessionInstance.answerCall(await ringFrom(bob, id));
	await soon(() => bound().callState === 'active');

	const second = await ringFrom(carol, id);
	expect(device.announceCall).toHaveBeenLastCalledWith(second, 'carol');
	await mediaSessionInstance.answerCall(second);
	// The active state alone would be met by the first conversation already, so the wait also asks
	// that bob's call is over.
	await soon(() => bob.calls[1]?.isOver() && bound().callState === 'active');
	expect([bound().callId, useRingingCalls.getState().calls]).toEqual([second, []]);
	// A call that has failed meanwhile takes nothing from the one that goes on.
	mediaSessionInstance.endCall('unknown');
	expect(bound().callId).toBe(second);
	carol.close();
});

test('a call is answered over a slow network, and over one that swallows the answer', async () => {
	const id = await begin();
	const pause = (time: number) => new Promise(resolve => setTimeout(resolve, time));
	const callId = await ringFrom(bob, id);
	// Reports of the ringing have gone out by then.
	await pause(400);
	// From here one message of the workspace is held back, and the call has to outlast the 2.5
	// seconds until release lets it through.
	const release = workspace.traffic.holdNext('stream-notify-user');
	await mediaSessionInstance.answerCall(callId);
	await pause(2500);
	release();
	await soon(() => bound().callState === 'active');
	bound().endCall();
	await soon(() => bob.calls[0]?.isOver());

	const second = await ringFrom(bob, id);
	const { ddp } = connectedWorkspace().client;
	// The app takes its connection for closed while the answer is given, so the answer must be
	// kept until the login that follows.
	const connected = jest.spyOn(ddp, 'connected', 'get').mockReturnValue(false);
	await mediaSessionInstance.answerCall(second);
	connected.mockRestore();
	await signInAgain();
	await soon(() => bound().callState === 'active');
});

test('a call that the user takes on another device goes on there', async () => {
	const id = await begin();
	const tablet = await openDevice(workspace, 'alice', 'alice’s tablet');
	const callId = await ringFrom(bob, id);
	await soon(() => tablet.calls[0]?.state === 'ringing');
	tablet.calls[0]?.accept();
	await soon(() => bob.calls[0]?.state === 'active' && !useRingingCalls.getState().calls.length);
	// The call no longer rings here, so refusing it must not touch the conversation on the tablet.
	// The pause after it leaves time for a mistaken hang-up to reach bob.
	mediaSessionInstance.endCall(callId);
	await new Promise(resolve => setTimeout(resolve, 50));
	expect([bob.calls[0]?.state, tablet.calls[0]?.state, bound().call]).toEqual(['active', 'active', null]);
	tablet.close();
});

test('who is put through to somebody else no longer writes to the one before', async () => {
	const id = await begin();
	await call();
	bound().setRoomId('with bob');
	bound().setDialpadValue('4');
	const { callId: replacingCallId } = bound();
	// The contractId is the same device id that init hands to the session, so the new call is
	// meant for this device. Its replacingCallId names the call with bob, whose place it takes.
	const self = { type: 'user', id, contractId: await platformDevice.getUniqueId() };
	const contact = { type: 'user', id: workspace.records.people.named('carol')?._id, username: 'carol' };
	const next = { type: 'new', callId: 'NEXT', service: 'webrtc', role: 'caller', self, contact, replacingCallId };
	workspace.records.streams.publishToPerson(id, 'media-signal', next);
	await soon(() => bound().callId === 'NEXT');
	expect(bound()).toMatchObject({ contact: { username: 'carol' }, roomId: null, dialpadValue: '' });
});

test('a second call that another device has taken meanwhile leaves the first one alone', async () => {
	const id = await begin();
	workspace.records.voiceCalls.callWaiting = true;
	const carol = await openDevice(workspace, 'carol');
	await call();
	const tablet = await openDevice(workspace, 'alice', 'alice’s tablet');
	const second = await ringFrom(carol, id);
	await soon(() => tablet.calls.at(-1)?.state === 'ringing');
	tablet.calls.at(-1)?.accept();
	await soon(() => !useRingingCalls.getState().calls.length);
	// The tablet has the call, so there is nothing left to answer here. The user gets one alert,
	// and bob's call isn't given up for it.
	await mediaSessionInstance.answerCall(second);
	expect([bound().callState, bob.calls[0]?.state, told().length]).toEqual(['active', 'active', 1]);
	for (const other of [carol, tablet]) other.close();
});

test('whoever takes a second call just as its caller gives up keeps the first one', async () => {
	const id = await begin();
	const { voiceCalls } = workspace.records;
	voiceCalls.callWaiting = true;
	const carol = await openDevice(workspace, 'carol');
	await call();
	const { callId: first } = bound();
	const second = await ringFrom(carol, id);
	// The device itself holds the one call for the other.
	listeners?.onHold(first ?? '', true);
	// Bound before the spy takes its place, so that the mock can pass a signal on without calling
	// itself.
	const take = voiceCalls.take.bind(voiceCalls);
	jest.spyOn(voiceCalls, 'take').mockImplementation((person, signal) => {
		const isAccepted = signal.type === 'answer' && signal.answer === 'accept';
		// Carol's call ends just before the workspace looks at the acceptance, which puts the race
		// into a fixed order.
		if (isAccepted) for (const one of voiceCalls.all()) if (one.id === second) voiceCalls.end(one);
		return take(person, signal);
	});
	await mediaSessionInstance.answerCall(second);
	// The hold that the device has set for the sake of the second call must be lifted again, or
	// bob would stay on hold in the call that remains.
	await soon(() => !useRingingCalls.getState().calls.length && !bound().isOnHold);
	expect([bound().callId, bob.calls[0]?.state, told()]).toEqual([first, 'active', ['Could not answer call.']]);
	carol.close();
});

test('leaving the workspace ends the call at the other end too, and one that still rings', async () => {
	const id = await begin();
	await call();
	void mediaSessionInstance.reset();
	// Read without awaiting reset: the store is cleared at once, while bob hears of the end later.
	expect(bound().call).toBeNull();
	await soon(() => bob.calls[0]?.isOver() && microphones.every(({ readyState }) => readyState === 'ended'));
	await mediaSessionInstance.init(id);
	await ringFrom(bob, id);
	void mediaSessionInstance.reset();
	await soon(() => bob.calls[1]?.isOver());
});

test('a call taken on the device before the app has signed in is answered once it has', async () => {
	await signIn('alice');
	const { id = '' } = connectedWorkspace().user;
	// Alice is signed in, but init hasn't run, so the call is looked up in the workspace's records
	// and not among the ringing ones.
	bob.session.startCall('user', id);
	await soon(() => workspace.records.voiceCalls.all().length);
	const callId = workspace.records.voiceCalls.all()[0]?.id ?? '';
	bound().setNativeAcceptedCallId(callId);
	// Not awaited here, as the attempt waits for the login and the session that begin brings
	// about.
	const answering = acceptNativeCallWithReadiness(callId);
	await begin();
	await answering;
	await soon(() => bound().callState === 'active');
	// The accepted id is null again because setCall clears it when the app takes the call over.
	expect([bound().callId, bound().nativeAcceptedCallId, told()]).toEqual([callId, null, []]);
});

test('a call that can’t be placed says why, and bars no other', async () => {
	// As in a browser.
	setTestDouble('telephony', undefined);
	// There is no session yet, which gives the first of the two alerts.
	await mediaSessionInstance.startCall(bob.userId, 'user');
	const id = await begin();
	// A call to oneself is dropped without a word, so the second alert comes from the call to
	// nobody below.
	await mediaSessionInstance.startCall(id, 'user');
	await mediaSessionInstance.startCallByRoom({ rid: 'ROOM', t: 'd', uids: ['nobody'] });
	await soon(() => told().length === 2);
	expect(told()).toEqual([
		'Still connecting. Please try again in a moment.',
		'There was an issue with the call, try again later.'
	]);
	// Who presses twice means one call.
	await mediaSessionInstance.startCall(bob.userId, 'user');
	await call();
	expect([bound().roomId, told().length]).toEqual([null, 2]);
	// The check at the start of startCall throws, so the words reach the caller as a rejection and
	// not as an alert.
	await expect(mediaSessionInstance.startCall(bob.userId, 'user')).rejects.toThrow('You are already in a call.');
});

test('a call that is placed on a dead connection goes through on the next one, once', async () => {
	await begin();
	const { client, catchUps } = connectedWorkspace();
	// One failed request and a probe without an answer make the connection look dead. Since
	// reopenNow is replaced too, the attempt to reopen is counted but nothing is reopened, and bob
	// has no call yet.
	const call = jest.spyOn(client, 'methodCall').mockRejectedValueOnce(new Error('No answer'));
	const probe = jest.spyOn(client.ddp, 'probe').mockResolvedValue(false);
	const reopen = jest.spyOn(client.ddp, 'reopenNow').mockResolvedValue();
	await mediaSessionInstance.startCall(bob.userId, 'user');
	await soon(() => reopen.mock.calls.length);
	expect(bob.calls).toEqual([]);
	for (const spy of [call, probe, reopen]) spy.mockRestore();
	// Begun twice on purpose: a call that was sent again at each catch-up would show as two in the
	// workspace.
	for (let count = 0; count < 2; count++) catchUps.begin();
	await soon(() => bob.calls[0]?.state === 'ringing');
	expect([workspace.records.voiceCalls.all().length, told()]).toEqual([1, []]);
});

test('a call that fails on its way says so at once', async () => {
	await begin();
	const carol = await openDevice(workspace, 'carol');
	carol.close();
	// Fails for one connection only. Carol's device is closed, so it is alice's side that meets
	// the failure.
	jest.spyOn(globalThis, 'RTCPeerConnection').mockImplementationOnce(() => {
		throw new Error('No connection');
	});
	await mediaSessionInstance.startCall(carol.userId, 'user');
	await soon(() => told().length);
	expect(told()).toEqual(['There was an issue with the call, try again later.']);

	// The disconnect falls between the two login checks of startCall, while it waits for the
	// permission. The first check passes and the second one tells the user.
	const starting = mediaSessionInstance.startCall(bob.userId, 'user');
	store.dispatch(disconnect());
	await starting;
	expect(told()[1]).toBe('Still connecting. Please try again in a moment.');
});

test('a session that can’t be loaded bars none after it', async () => {
	// The device id is one of the two things that init waits for. Its failure clears the holder
	// again, so isStarted gives false and a later login can try anew.
	jest.spyOn(platformDevice, 'getUniqueId').mockRejectedValueOnce(new Error('Not loaded'));
	await expect(begin()).rejects.toThrow('Not loaded');
	expect(mediaSessionInstance.isStarted()).toBe(false);
});

test('two who call each other at the same moment have one call, which rings', async () => {
	const id = await begin();
	const { traffic } = workspace;
	await soon(() => traffic.named('media-calls.stateSignals').length);
	const arrived = traffic.named('stream-notify-user').length;
	// One message is held back until bob has called as well, which makes the two calls cross. The
	// pause after release leaves time for a second ringing call or an alert to turn up.
	const release = traffic.holdNext('stream-notify-user');
	await mediaSessionInstance.startCall(bob.userId, 'user');
	await soon(() => traffic.named('stream-notify-user').length > arrived);
	await ringFrom(bob, id);
	release();
	await new Promise(resolve => setTimeout(resolve, 100));
	expect([told(), useRingingCalls.getState().calls.length]).toEqual([[], 1]);
});

test('a call without a microphone ends at once, and says so', async () => {
	await begin();
	// NotFoundError is the name browsers use when there is no such device. It strikes after the
	// call was placed, so bob's side has to be ended too.
	jest.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new DOMException('', 'NotFoundError'));
	await mediaSessionInstance.startCall(bob.userId, 'user');
	await soon(() => told().length);
	expect(told()).toEqual([expect.stringContaining('in your browser')]);
	await soon(() => !bound().call && bob.calls.at(-1)?.isOver());
});

test('the other side hears after the next login of a hang-up that the network has swallowed', async () => {
	await begin();
	await call();
	const { ddp } = connectedWorkspace().client;
	// With connected false, a probe that fails and a reopening that does nothing, the hang-up
	// can't get out. Bob still being active after the pause confirms that before the login.
	const connected = jest.spyOn(ddp, 'connected', 'get').mockReturnValue(false);
	const probe = jest.spyOn(ddp, 'probe').mockResolvedValue(false);
	const reopen = jest.spyOn(ddp, 'reopenNow').mockResolvedValue();
	bound().endCall();
	await new Promise(resolve => setTimeout(resolve, 30));
	expect(bob.calls[0]?.state).toBe('active');
	for (const spy of [connected, probe, reopen]) spy.mockRestore();
	await signInAgain();
	await soon(() => bob.calls[0]?.isOver());
});

test('a hang-up in a long silence is told when the same connection is heard again, and bars no later call', async () => {
	const id = await begin();
	await call();
	const { ddp } = connectedWorkspace().client;
	// A last ping at zero lies so far back that the connection seems long silent, although it
	// still works and no new login follows.
	ddp.ddp.lastPing = 0;
	bound().endCall();
	await soon(() => bob.calls[0]?.isOver());
	await mediaSessionInstance.answerCall(await ringFrom(bob, id));
	await soon(() => bound().callState === 'active');
});

test('who calls notices a dead connection before the answer gets lost on it', async () => {
	await begin();
	const start = setInterval;
	// Goes through the saved original, as calling setInterval here would end up in the mock again.
	// Intervals of one second shrink to 50 milliseconds and others keep their length.
	const shorten = (run: () => void, time?: number) => start(run, time === 1000 ? 50 : time);
	jest.spyOn(window, 'setInterval').mockImplementation(shorten as typeof setInterval);
	const { ddp } = connectedWorkspace().client;
	jest.spyOn(ddp, 'probe').mockResolvedValue(false);
	const reopen = jest.spyOn(ddp, 'reopenNow').mockResolvedValue();
	// What either side reports by itself makes sure of the connection, too.
	const checks = async () => {
		// Lets the reports that belong to the last change of state pass before the count starts.
		// In the 150 milliseconds after that, checks every 50 come about three times, so more than
		// one is expected while it rings and none once the call is active.
		await new Promise(resolve => setTimeout(resolve, 500));
		reopen.mockClear();
		await new Promise(resolve => setTimeout(resolve, 150));
		return reopen.mock.calls.length;
	};
	await mediaSessionInstance.startCall(bob.userId, 'user');
	await soon(() => bob.calls[0]?.state === 'ringing');
	expect(await checks()).toBeGreaterThan(1);
	bob.calls[0]?.accept();
	await soon(() => bound().callState === 'active');
	expect(await checks()).toBe(0);
	jest.restoreAllMocks();
});

test('whoever answers while the connection is away has it opened again as soon as that is possible', async () => {
	const callId = await ringFrom(bob, await begin());
	const start = setInterval;
	const shorten = (run: () => void, time?: number) => start(run, time === 1000 ? 20 : time);
	jest.spyOn(window, 'setInterval').mockImplementation(shorten as typeof setInterval);
	const { ddp } = connectedWorkspace().client;
	const probe = jest.spyOn(ddp, 'probe').mockResolvedValue(false);
	const reopen = jest.spyOn(ddp, 'reopenNow').mockResolvedValue();
	store.dispatch(disconnect());
	// Can't be awaited yet: the answer goes through only after the connection is back, further
	// down.
	const answering = mediaSessionInstance.answerCall(callId);
	// More than two attempts show that reopening is tried again and again, every 20 milliseconds
	// here, and not just once.
	await soon(() => reopen.mock.calls.length > 2);
	for (const spy of [probe, reopen]) spy.mockRestore();
	store.dispatch(connectSuccess());
	await answering;
	await soon(() => bound().callState === 'active');
	jest.restoreAllMocks();
});

test('digits dialled while the connection renews arrive in their order', async () => {
	await begin();
	await call();
	const { ddp } = connectedWorkspace().client;
	const connected = jest.spyOn(ddp, 'connected', 'get').mockReturnValue(false);
	// The digits meet three states: 1 and 2 find the connection closed, 3 finds it open without a
	// login, and 4 is dialled while the login is under way. None may overtake another.
	for (const digit of '12') bound().setDialpadValue(digit);
	connected.mockRestore();
	// Nobody has signed in on the new connection yet.
	bound().setDialpadValue('3');
	const signedIn = signInAgain();
	bound().setDialpadValue('4');
	await signedIn;
	const tones = () => workspace.records.voiceCalls.all()[0]?.tones;
	await soon(() => tones()?.length === 4);
	expect(tones()).toBe('1234');
});

test('a workspace that has been told too much hears of the digits in their order, and of the end', async () => {
	await begin();
	await call();
	const { voiceCalls } = workspace.records;
	const take = voiceCalls.take.bind(voiceCalls);
	// Remembers what has come by before, so the digit 1 and the hang-up are each refused the first
	// time and taken the second. The digits 2 to 4 are not refused, yet must wait behind 1.
	const refused = new Set<string>();
	jest.spyOn(voiceCalls, 'take').mockImplementation((person, signal) => {
		const name = signal.type === 'dtmf' ? signal.dtmf : signal.type;
		const isTooMuch = ['1', 'hangup'].includes(name) && !refused.has(name);
		refused.add(name);
		// Longer than anybody at the screen would wait.
		if (isTooMuch) throw new Refusal('error-too-many-requests', '', 429, { timeToReset: 60_000 });
		return take(person, signal);
	});
	// Ends such waits at once, so the test needn't sit through the 60 seconds that the refusal
	// asks for.
	const waits = jest.spyOn(connectedWorkspace().client.pauses, 'over').mockResolvedValue();
	for (const digit of '1234') bound().setDialpadValue(digit);
	await soon(() => voiceCalls.all()[0]?.tones === '1234');
	bound().endCall();
	await soon(() => bob.calls[0]?.isOver());
	waits.mockRestore();
});

test('a call that is accepted and can’t be put through says so, but not to whoever ends it', async () => {
	await begin();
	const toast = jest.fn();
	EventEmitter.on('Toast', toast);
	const { voiceCalls } = workspace.records;
	const take = voiceCalls.take.bind(voiceCalls);
	const isSound = ({ type }: { type: string }) => type === 'local-sdp';
	// A local-sdp signal is reported as taken but goes no further, so the two sides can't connect
	// and the call stays at accepted.
	jest.spyOn(voiceCalls, 'take').mockImplementation((...given) => isSound(given[1]) || take(...given));
	const ends = [() => bound().endCall(), () => voiceCalls.all().forEach(one => void voiceCalls.end(one))];
	for (const [index, end] of ends.entries()) {
		await mediaSessionInstance.startCall(bob.userId, 'user');
		await soon(() => bob.calls[index]?.state === 'ringing');
		bob.calls[index]?.accept();
		await soon(() => bound().callState === 'accepted');
		end();
		await soon(() => !bound().call && bob.calls[index]?.isOver());
		// The index doubles as the number of toasts so far: 0 after the user has ended the first
		// call, 1 after the workspace has ended the second.
		expect(toast).toHaveBeenCalledTimes(index);
	}
});

test('a call that its network ends says so, and one that the other side ends doesn’t', async () => {
	await begin();
	const toast = jest.fn();
	EventEmitter.on('Toast', toast);
	const endAll = () => workspace.records.voiceCalls.all().forEach(one => void workspace.records.voiceCalls.end(one));
	const ends = [
		endAll,
		() => peers.at(-1)?.lose(),
		// The other side's device has noticed first.
		() => {
			// The connection only falters here, and the end then comes from the workspace. It
			// still has to count as a loss, unlike the first case, where the same end meets a
			// working connection.
			peers.at(-1)?.lose('disconnected');
			endAll();
		}
	];
	for (const [count, end] of ends.entries()) {
		await call();
		end();
		await soon(() => !bound().call && bob.calls.at(-1)?.isOver());
		// The first end brings no toast and the other two bring one each, so the totals are 0, 1
		// and 2.
		expect(toast).toHaveBeenCalledTimes(count);
	}
});

test('whoever has answered hears that the call can’t be had, but not when another device of theirs has it', async () => {
	const id = await begin();
	const toast = jest.fn();
	EventEmitter.on('Toast', toast);
	const tablet = await openDevice(workspace, 'alice', 'alice’s tablet');
	const { voiceCalls } = workspace.records;
	const take = voiceCalls.take.bind(voiceCalls);
	// Passes the acceptance on under the tablet's id, so to the workspace it is the tablet that
	// has answered. The second entry swallows the acceptance, and the call can't be had on this
	// device.
	const answers = [
		// The other device was a little faster.
		(...[person, signal]: Parameters<typeof take>) => take(person, { ...signal, contractId: 'alice’s tablet' }),
		() => true
	];
	for (const [count, answer] of answers.entries()) {
		const isAnswer = (signal: object) => 'answer' in signal && signal.answer === 'accept';
		jest.spyOn(voiceCalls, 'take').mockImplementation((...given) => (isAnswer(given[1]) ? answer : take)(...given));
		await mediaSessionInstance.answerCall(await ringFrom(bob, id));
		await soon(() => bound().call || bob.calls.at(-1)?.state !== 'ringing');
		await new Promise(resolve => setTimeout(resolve, 100));
		// Bob gives up in both rounds. The toast expected in the second one must come from the
		// answer that led nowhere, as the same hang-up brings none in the first.
		bob.calls.at(-1)?.hangup();
		await soon(() => !bound().call && !voiceCalls.all().length);
		await new Promise(resolve => setTimeout(resolve, 50));
		expect(toast).toHaveBeenCalledTimes(count);
	}
	tablet.close();
});

test('a workspace that fails as it hears of the end of a call hears of it again', async () => {
	await begin();
	await call();
	const { voiceCalls } = workspace.records;
	const take = voiceCalls.take.bind(voiceCalls);
	let hasFailed = false;
	jest.spyOn(voiceCalls, 'take').mockImplementation((person, signal) => {
		// Other signals pass, and so does the second hang-up, so bob's call can end only if the
		// app repeats itself after the error.
		if (signal.type !== 'hangup' || hasFailed) return take(person, signal);
		hasFailed = true;
		throw new Error('The workspace is busy with itself');
	});
	bound().endCall();
	await soon(() => bob.calls[0]?.isOver());
});

test('a call that was lost with the app doesn’t ring in the next one, and ends for the other side', async () => {
	// Opened under this app's own device id, it plays the earlier run of the app. After it closes,
	// begin starts a session with the same id and finds a call that it knows nothing of.
	const crashed = await openDevice(workspace, 'alice', await platformDevice.getUniqueId());
	bob.session.startCall('user', crashed.userId);
	await soon(() => crashed.calls[0]?.state === 'ringing');
	crashed.calls[0]?.accept();
	await soon(() => bob.calls[0]?.state === 'active');
	crashed.close();
	await begin();
	await soon(() => bob.calls[0]?.isOver());
	expect(useRingingCalls.getState().calls).toEqual([]);
});

test('a device that may not use its microphone leaves the call to the others', async () => {
	const id = await begin();
	const tablet = await openDevice(workspace, 'alice', 'alice’s tablet');
	const callId = await ringFrom(bob, id);
	await soon(() => tablet.calls[0]?.state === 'ringing');
	// The refusal applies to one request. Answering then takes the call off this device's list
	// with a single alert, but must not refuse it for alice as a whole, or the tablet couldn't
	// accept it below.
	jest.spyOn(recording, 'askForMicrophone').mockResolvedValueOnce('refused');
	await mediaSessionInstance.answerCall(callId);
	expect([useRingingCalls.getState().calls, told().length]).toEqual([[], 1]);
	tablet.calls[0]?.accept();
	await soon(() => bob.calls[0]?.state === 'active');
	tablet.close();
});
