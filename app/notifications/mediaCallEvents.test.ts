/*
 * Plays the device's call screen by emitting its events and by filling what waits at launch, then
 * looks at three results: whether the call was accepted here, which call id the store holds, and
 * whether another workspace was to be opened. The module under test remembers the last accepted
 * and last failed call outside any function, so the state is reset around each test and the
 * listeners are set up anew.
 */
import { DeviceEventEmitter } from 'react-native';
import { createStore } from 'redux';
import { acceptNativeCallWithReadiness } from '@/media-signaling/acceptNativeCall';
import { useCallStore } from '@/media-signaling/callStore';
import { setTestDouble } from '@/platform/testDoubles';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { getInitialMediaCallEvents, resetVoipState, setupMediaCallEvents } from './mediaCallEvents';

// Has to return a promise, because the code under test calls `catch` on the result.
jest.mock('@/media-signaling/acceptNativeCall', () => ({ acceptNativeCallWithReadiness: jest.fn(async () => {}) }));

const onOpenCall = jest.fn();
const adapters = { getActiveServerUrl: () => 'https://chat.example', onOpenCall };
/**
 * The slash at the end differs from the active address on purpose: both are normalized before they
 * are compared, so this call still belongs to the workspace in use.
 */
const call = { callId: 'call', host: 'https://chat.example/', type: 'incoming_call', username: 'bob' };
const elsewhere = { ...call, host: 'https://other.example' };
const accepted = () => useCallStore.getState().nativeAcceptedCallId;

let stop: () => void;
beforeEach(() => {
	jest.clearAllMocks();
	initStore(createStore(rootReducer));
	resetVoipState();
	stop = setupMediaCallEvents(adapters);
});
afterEach(() => {
	stop();
	resetVoipState();
});

test('an answer on the device is taken over once, in its own workspace', () => {
	// Only the first is taken. The second repeats its id, the third isn't an incoming call, and
	// the fourth has no text as its id.
	for (const content of [call, call, { ...call, callId: 'outgoing', type: 'other' }, { callId: 7 }]) {
		DeviceEventEmitter.emit('VoipAcceptSucceeded', content);
	}
	expect([jest.mocked(acceptNativeCallWithReadiness).mock.calls, accepted()]).toEqual([[['call']], 'call']);
	// A call of another workspace isn't accepted here: its id and host are passed on for that
	// workspace to be opened.
	DeviceEventEmitter.emit('VoipAcceptSucceeded', { ...elsewhere, callId: 'far' });
	expect(onOpenCall.mock.calls).toEqual([[{ callId: 'far', host: elsewhere.host }]]);
});

test('a failure is told once', () => {
	for (const _ of [1, 2]) DeviceEventEmitter.emit('VoipAcceptFailed', call);
	expect(onOpenCall.mock.calls).toEqual([
		[{ callId: 'call', host: call.host, username: 'bob', voipAcceptFailed: true }]
	]);
});

// After what waits come the expected results: whether the call takes over the start, the id in the
// store, and how often a workspace is opened. A failed call takes over but leaves no id, and
// without a host it does neither.
test.each<[string, object | null, boolean, string | null, number]>([
	['nothing', null, false, null, 0],
	['a call of this workspace', call, false, 'call', 0],
	['a call of another workspace', elsewhere, true, 'call', 1],
	['a failed call', { ...call, voipAcceptFailed: true }, true, null, 1],
	['a failed call from nowhere', { callId: 'call', voipAcceptFailed: true }, false, null, 0]
])('a start with %s waiting', async (_, waiting, takesOver, callId, opened) => {
	const clearInitialEvents = jest.fn();
	setTestDouble('VoipModule', { getInitialEvents: () => waiting, clearInitialEvents });
	expect(await getInitialMediaCallEvents(adapters)).toBe(takesOver);
	// What waited is cleared once in each case, even when the call can't be used, so the next
	// start doesn't find it again.
	expect([accepted(), onOpenCall.mock.calls.length, clearInitialEvents.mock.calls.length]).toEqual([
		callId,
		opened,
		waiting ? 1 : 0
	]);
	// The same answer as an event brings nothing new.
	if (callId) DeviceEventEmitter.emit('VoipAcceptSucceeded', waiting);
	// A start only stores the id and accepts nothing itself. The event that follows carries the
	// same id and is ignored, so both counts stay as they were.
	expect([jest.mocked(acceptNativeCallWithReadiness), onOpenCall].map(({ mock }) => mock.calls.length)).toEqual([
		0,
		opened
	]);
	setTestDouble('VoipModule', undefined);
});
