/*
 * Runs whole sessions against a workspace started for each test, with simulated peer connections
 * and microphones whose state can be read. Two devices, Alice's and Bob's, are opened anew every
 * time; ring and talk bring them into a call, and allIsOver checks that it left nothing behind.
 * Signals take their time, so the tests wait with soon for what travels and check at once what
 * must hold without a reply.
 */
import { startWorkspace, type Workspace } from '../../../workspace/startWorkspace';
import type { ServerMediaSignal } from '../signals/serverSignals';
import { type Device, openDevice, soon } from '../testDevice';
import { installPeers, microphones, peers } from '../testPeers';
import type { ClientMediaCall } from './ClientMediaCall';

let workspace: Workspace;
let alice: Device;
let bob: Device;

beforeEach(async () => {
	installPeers();
	const people = ['alice', 'bob', 'carol'].map(username => ({ username, password: `${username}-demo` }));
	const permissions = { 'allow-internal-voice-calls': ['user'] };
	workspace = await startWorkspace({ report: () => {}, people, permissions });
	[alice, bob] = await Promise.all([openDevice(workspace, 'alice'), openDevice(workspace, 'bob')]);
});

afterEach(async () => {
	// Reads the variable, not the first device, as one test puts a new one in Alice's place.
	// Further devices are closed by the tests that open them.
	for (const device of [alice, bob]) device.close();
	await workspace.close();
});

/** Rings until both devices show it. */
async function ring(): Promise<[ClientMediaCall, ClientMediaCall]> {
	alice.session.startCall('user', bob.userId);
	// The last call counts, because a test may ring a second time after an earlier call has ended.
	await soon(() => alice.calls.at(-1)?.state === 'ringing' && bob.calls.at(-1)?.state === 'ringing');
	return [alice.calls.at(-1), bob.calls.at(-1)] as [ClientMediaCall, ClientMediaCall];
}

/** Until both hear each other. */
async function talk(): Promise<[ClientMediaCall, ClientMediaCall]> {
	const calls = await ring();
	calls[1].accept();
	// The newest two connections are those of this call; closed ones of an earlier call stay in
	// the list and would never hear again.
	await soon(() => calls.every(({ state }) => state === 'active') && peers.slice(-2).every(({ hears }) => hears));
	return calls;
}

/** Nothing of a call is left: at the workspace, in the air, in the microphones. */
async function allIsOver(): Promise<void> {
	await soon(() => !workspace.records.voiceCalls.all().length);
	await soon(() => microphones.every(({ readyState }) => readyState === 'ended'));
	await soon(() => peers.every(({ connectionState }) => connectionState === 'closed'));
	await soon(() => [alice, bob].every(({ session }) => !session.getMainCall()));
	expect([alice.refused, bob.refused]).toEqual([[], []]);
}

test('two people talk, mute and hold, and neither is heard when the flags say so', async () => {
	const [own, theirs] = await talk();
	const hearing = () => [alice.peer?.hears, bob.peer?.hears];
	own.localParticipant.setMuted(true);
	await soon(() => theirs.remoteParticipants[0]?.muted);
	// Alice's side comes first: she has muted herself, so she still hears Bob while he no longer
	// hears her.
	expect(hearing()).toEqual([true, false]);

	own.localParticipant.setMuted(false);
	theirs.localParticipant.setHeld(true);
	// Checked without waiting: a hold silences both directions at once, before the new negotiation
	// has agreed on 'inactive'.
	expect(hearing()).toEqual([false, false]);
	await soon(() => own.remoteParticipants[0]?.held && peers.every(({ agreed }) => agreed === 'inactive'));
	theirs.localParticipant.setHeld(false);
	await soon(() => hearing().every(Boolean) && !own.remoteParticipants[0]?.held);
	own.sendDTMF('5');
	await soon(() => workspace.records.voiceCalls.all()[0]?.tones === '5');
	// A tone is a single key, so two characters are refused by throwing, before anything is sent.
	expect(() => own.sendDTMF('12')).toThrow('Invalid DTMF tone.');
	own.hangup();
	await soon(() => theirs.isOver());
	await allIsOver();
});

test('a new microphone comes up as muted as the old one', async () => {
	const [own] = await talk();
	own.localParticipant.setMuted(true);
	await alice.session.microphone.setDeviceId('headset');
	// Bob's microphone is live but enabled, so the muted one found here has to be Alice's.
	expect(microphones.map(({ readyState, enabled }) => [readyState, enabled])).toContainEqual(['live', false]);
	// Three microphones: one for each side of the call, and the headset.
	expect([bob.peer?.hears, microphones.length]).toEqual([false, 3]);
	own.localParticipant.setMuted(false);
	expect(bob.peer?.hears).toBe(true);
});

test.each(['setMuted', 'setHeld'] as const)('%s: who is put through to somebody else stays silent', async silence => {
	const [own] = await talk();
	own.localParticipant[silence](true);
	// The contract id has to be that of Alice's session, or routeContract would count the new call
	// as another device's.
	const self = { type: 'user', id: alice.userId, contractId: "alice's phone" } as const;
	const contact = { type: 'user', id: 'carol' } as const;
	const next = { type: 'new', callId: 'NEXT', service: 'webrtc', role: 'caller', self, contact } as const;
	await alice.session.processSignal({ ...next, replacingCallId: own.callId });
	own.hangup();
	// A hold of the old call also arrives as muted in the new one, so both cases expect the same.
	expect(alice.calls.at(-1)).toMatchObject({ callId: 'NEXT', localParticipant: { muted: true } });
	// The one left is Bob's, whom the hangup hasn't reached yet, as nothing is awaited in between.
	expect(microphones.filter(({ readyState, enabled }) => readyState === 'live' && enabled)).toHaveLength(1);
});

test('who loses their microphone is heard through the next one', async () => {
	const [own] = await talk();
	microphones.find(({ readyState }) => readyState === 'live')?.lose();
	// The third microphone is the replacement. Whose was lost depends on the order in the list, so
	// both ends are checked for sound.
	await soon(() => microphones.length === 3 && peers.every(({ hears }) => hears));
	expect(own.state).toBe('active');
});

test.each<[string, object]>([
	['of an unknown kind', { type: 'caption', callId: 'CALL' }],
	['about nobody', { type: 'new', callId: 'CALL', service: 'webrtc', role: 'callee', self: {}, contact: {} }]
])('a signal %s bars no call', async (_, signal) => {
	// Whether the signal is rejected doesn't matter, only what it leaves behind: a call kept
	// without a remote participant would make startCall throw in talk.
	await alice.session.processSignal(signal as ServerMediaSignal).catch(() => {});
	await talk();
});

test.each<[string, (calls: [ClientMediaCall, ClientMediaCall]) => void]>([
	['the caller gives up', ([own]) => own.hangup()],
	['the callee refuses', ([, theirs]) => theirs.reject()],
	[
		'the workspace has waited for too long',
		() => workspace.records.voiceCalls.all().map(call => workspace.records.voiceCalls.end(call))
	]
])('it rings no more when %s', async (_, act) => {
	const calls = await ring();
	// In the last case neither device acts: the workspace ends its record, and both must learn of
	// it from there.
	act(calls);
	await soon(() => calls.every(call => call.isOver()));
	await allIsOver();
	// The next one works.
	await talk();
});

test('a call ends at both ends when the network between them is lost', async () => {
	const calls = await talk();
	// Only Alice's connection is told of the loss, yet Bob's call has to end as well.
	alice.peer?.lose();
	await soon(() => calls.every(call => call.isOver()));
	await allIsOver();
});

test('a device that has lost its call, as by a crash, ends it for the other side', async () => {
	const [, theirs] = await talk();
	alice.close();
	// The new session has the same name but knows no calls. It takes over the variable, so that
	// allIsOver and the clean-up look at it.
	alice = await openDevice(workspace, 'alice');
	const { people, voiceCalls } = workspace.records;
	const person = people.named('alice');
	// What the workspace still holds about the call is handed over signal by signal, in order, as
	// the session would otherwise not know of it.
	for (const signal of person ? voiceCalls.stateSignals(person, "alice's phone") : []) {
		await alice.session.processSignal(signal as never);
	}
	await soon(() => theirs.isOver());
	await allIsOver();
});

test('who is in a call can’t be rung up, and hears of nobody else’s', async () => {
	await talk();
	const carol = await openDevice(workspace, 'carol');
	const call = carol.session.startCall('user', bob.userId);
	await soon(() => call.isOver());
	// Carol's call ends without ever being confirmed, so it is never announced as new, and Bob
	// still has just the one with Alice.
	expect([carol.calls, bob.calls.length]).toEqual([[], 1]);
	expect(() => alice.session.startCall('user', carol.userId)).toThrow('Already on a call.');
	carol.close();
});

test('a call that another device of the same person answers stops to ring here, and can still be ended from here', async () => {
	// A name of its own makes it a second device of Bob's; with the same one both would count as
	// signed.
	const tablet = await openDevice(workspace, 'bob', 'bob’s tablet');
	const [own, theirs] = await ring();
	await soon(() => tablet.calls[0]?.state === 'ringing');
	const gone = jest.fn();
	// Listens before the tablet accepts, or the event could be missed.
	bob.session.emitter.on('callGone', gone);
	tablet.calls[0]?.accept();
	await soon(() => own.state === 'active' && theirs.state === 'active');
	expect([gone.mock.calls.length, theirs.hidden, theirs.getClientState()]).toEqual([1, true, 'busy-elsewhere']);
	// Alice's and the tablet's.
	expect(microphones).toHaveLength(2);
	// As where it has rung on without a connection, until nobody answered.
	bob.session.transporter.hangup(own.callId, 'not-answered');
	// There is no event to wait for when nothing should happen, so the hangup gets 50 ms to do
	// harm.
	await new Promise(resolve => setTimeout(resolve, 50));
	expect(own.state).toBe('active');
	// Unlike the 'not-answered' before it, a hangup by the user ends the call, even from the
	// device that didn't take it.
	theirs.hangup();
	await soon(() => own.isOver());
	tablet.close();
	await allIsOver();
});
