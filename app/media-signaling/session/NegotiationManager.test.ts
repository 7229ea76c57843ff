/*
 * Drives a real manager through a fake media processor and checks the order of what it emits. Each
 * test adds negotiations or fires processor events, lets the pending promises run out with
 * `settled`, then compares one flat list of strings such as `answer theirs`. Sequences are never
 * passed, so the manager numbers the negotiations 1, 2, 3 in the order they are added.
 */
import { TypedEmitter } from '@/lib/signals/TypedEmitter';
import type { Description } from '@/platform/calls/peerTypes';
import type { MediaProcessor } from './mediaProcessor';
import { NegotiationManager } from './NegotiationManager';

const offer: Description = { type: 'offer', sdp: 'theirs' };
const answer: Description = { type: 'answer', sdp: 'theirs' };

/** A manager whose connection describes itself by what it was asked for. */
function negotiate(role: 'caller' | 'callee') {
	const emitter: MediaProcessor['emitter'] = new TypedEmitter();
	// `describe` answers when it gets a remote offer and offers when it gets none, so the type in
	// an event shows which way the negotiation went.
	const processor = {
		emitter,
		hasAllRequiredTracks: true,
		takeAnswer: jest.fn(async () => {}),
		describe: jest.fn(
			async (remoteOffer?: Description): Promise<Description> => ({ type: remoteOffer ? 'answer' : 'offer' })
		)
	};
	// Handed out by reference: the manager reads state and `hidden` anew at each step, so a test
	// can hide the call midway.
	const call = { state: 'accepted' as const, hidden: false, role };
	const manager = new NegotiationManager(call, { warn() {}, error() {} });
	const events: string[] = [];
	manager.emitter.on('local-sdp', ({ sdp, negotiationId }) => events.push(`${sdp.type} ${negotiationId}`));
	manager.emitter.on('negotiation-needed', ({ oldNegotiationId }) => events.push(`needed ${oldNegotiationId}`));
	manager.emitter.on('error', ({ errorCode, negotiationId }) => events.push(`${errorCode} ${negotiationId}`));
	manager.setWebRTCProcessor(processor as unknown as MediaProcessor);
	return { manager, processor, events, call };
}

/**
 * A zero timer fires only after the queued promise callbacks, so the mocked describe and what
 * follows it are done by then.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 0));

test('the caller’s offer wins over one that the callee is making', async () => {
	const { manager, events } = negotiate('callee');
	manager.addNegotiation('own');
	// The callee's own offer is polite and already under way. This one ends it, and its
	// description, arriving later, is dropped because the negotiation is over.
	manager.addNegotiation('theirs', offer);
	await settled();
	expect(events).toEqual(['answer theirs']);
});

test('a caller answers the callee’s offer once its own is done, and of several only the last', async () => {
	const { manager, events } = negotiate('caller');
	manager.addNegotiation('own');
	// The repeated id is ignored. `first` gets sequence 2 and `second` 3, so once `own` ends, 2 is
	// outdated and skipped.
	for (const id of ['first', 'second', 'second']) manager.addNegotiation(id, offer);
	await settled();
	manager.setRemoteDescription('own', answer);
	await settled();
	expect(events).toEqual(['offer own', 'answer second']);
	// `second` ended when its answer was sent, so nothing is current and the error comes at once,
	// without waiting.
	manager.setRemoteDescription('own', answer);
	expect(events.at(-1)).toBe('not-current-negotiation own');
});

test('nothing begins before the microphone is there, nor after the call', async () => {
	const { manager, processor, events, call } = negotiate('caller');
	processor.hasAllRequiredTracks = false;
	manager.addNegotiation('one');
	processor.emitter.emit('negotiationNeeded');
	// No negotiation has begun yet, so there is no id to report this error under and it is
	// dropped.
	processor.emitter.emit('internalError', { error: 'early' });
	expect(processor.describe).not.toHaveBeenCalled();
	processor.hasAllRequiredTracks = true;
	manager.processNegotiations();
	await settled();
	processor.emitter.emit('internalError', { error: new Error('late') });
	processor.emitter.emit('negotiationNeeded');
	call.hidden = true;
	processor.emitter.emit('negotiationNeeded');
	expect(events).toEqual(['offer one', 'late one', 'needed one']);
});

test('a failed negotiation is told, and the next one begins', async () => {
	const { manager, processor, events } = negotiate('callee');
	processor.describe.mockRejectedValueOnce(new Error('broken'));
	manager.addNegotiation('one', offer);
	await settled();
	manager.addNegotiation('two', offer);
	await settled();
	expect(events).toEqual(['failed-to-answer-offer one', 'answer two']);
});

test('what changes while an answer is being made is asked for once that is sent', async () => {
	const { manager, processor, events } = negotiate('callee');
	manager.addNegotiation('one', offer);
	processor.emitter.emit('negotiationNeeded');
	await settled();
	expect(events).toEqual(['answer one', 'needed one']);
});
