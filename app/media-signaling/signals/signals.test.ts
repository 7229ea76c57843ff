/*
 * Runs sample signals through both directions of the protocol: `isClientMediaSignal` gives a plain
 * yes or no to what a device sends, and `check` with `serverMediaSignal` returns what is left of a
 * workspace's signal after reading. The two differ in strictness, and the tables pin that down: a
 * feature that isn't known makes a client's answer fail, but is merely left out of a workspace's
 * notification. The rows share small base objects and change only the part in question.
 */
import { check } from '@/lib/schema';
import { isClientMediaSignal } from './clientSignals';
import { serverMediaSignal } from './serverSignals';

const envelope = { callId: 'call', contractId: 'phone' };
/**
 * Lacks `serviceStates`, which the rows add: a word as its value passes, the number 1 doesn't.
 */
const state = {
	...envelope,
	type: 'local-state',
	callState: 'active',
	clientState: 'active',
	contractState: 'signed'
};

// The columns are the name, whether the signal passes, and the signal. Empty ids depend on the
// kind: a hang-up with `callId: ''` fails, while `negotiation-needed` passes with both ids empty,
// and `local-sdp` with an empty `negotiationId`.
test.each<[string, boolean, object]>([
	['a registration', true, { contractId: 'phone', type: 'register' }],
	['a registration for a call', false, { ...envelope, type: 'register' }],
	[
		'a request',
		true,
		{ ...envelope, type: 'request-call', callee: { type: 'sip', id: '7' }, supportedServices: ['webrtc'] }
	],
	[
		'a request for nobody',
		false,
		{ ...envelope, type: 'request-call', callee: { type: 'user', id: '' }, supportedServices: [] }
	],
	['an answer without features', true, { ...envelope, type: 'answer', answer: 'accept', supportedFeatures: null }],
	[
		'an answer with an unknown feature',
		false,
		{ ...envelope, type: 'answer', answer: 'accept', supportedFeatures: ['fax'] }
	],
	['a hang-up', true, { ...envelope, type: 'hangup', reason: 'not-answered' }],
	['a hang-up for an unknown reason', false, { ...envelope, type: 'hangup', reason: 'bored' }],
	['a hang-up of no call', false, { ...envelope, callId: '', type: 'hangup', reason: 'normal' }],
	['a description without text', true, { ...envelope, type: 'local-sdp', sdp: { type: 'offer' }, negotiationId: '' }],
	['a description of no kind', false, { ...envelope, type: 'local-sdp', sdp: { sdp: 'v=0' }, negotiationId: 'n' }],
	[
		'a description with more in it',
		false,
		{ ...envelope, type: 'local-sdp', sdp: { type: 'offer', more: 1 }, negotiationId: 'n' }
	],
	['a state', true, { ...state, serviceStates: { connection: 'connected' } }],
	['a state with a number', false, { ...state, serviceStates: { connection: 1 } }],
	['a wish to negotiate', true, { callId: '', contractId: '', type: 'negotiation-needed', oldNegotiationId: 'n' }],
	['a transfer', true, { ...envelope, type: 'transfer', to: { type: 'user', id: 'u' } }],
	['tones', true, { ...envelope, type: 'dtmf', dtmf: '12' }],
	['an error', true, { ...envelope, type: 'error', critical: null }],
	['an unknown kind', false, { ...envelope, type: 'ping' }],
	['no kind', false, envelope]
])('%s passes as a client’s signal: %s', (_, passes, signal) => {
	expect(isClientMediaSignal(signal)).toBe(passes);
});

/**
 * A `contractId` of null is valid and has to come back as null.
 */
const call = {
	type: 'new',
	callId: 'call',
	service: 'webrtc',
	role: 'callee',
	self: { contractId: null },
	contact: { id: 'u' }
};

// The expected reading stands before the input. Undefined means that the whole signal is refused,
// as when `self` or `negotiationId` is missing. The kind `constructor` shows that names inherited
// from `Object.prototype` don't count as known kinds.
test.each<[string, object | undefined, object]>([
	['a call', call, call],
	['a call that is nobody’s', undefined, { ...call, self: undefined }],
	['a call with a flag that is none', { ...call, flags: ['a'] }, { ...call, flags: ['a', 1] }],
	[
		'an agreement',
		{ type: 'notification', callId: 'call', notification: 'accepted', features: ['hold'] },
		{ type: 'notification', callId: 'call', notification: 'accepted', features: ['hold', 'fax'] }
	],
	['a description without its negotiation', undefined, { type: 'remote-sdp', callId: 'call', sdp: { type: 'offer' } }],
	['a kind of later workspaces', { type: 'constructor', callId: 'call' }, { type: 'constructor', callId: 'call' }],
	['no kind', undefined, { callId: 'call' }]
])('%s from the workspace is read as it is meant', (_, read, signal) => {
	expect(check(serverMediaSignal, signal, 'signal')).toEqual(read);
});
