/** What the workspace tells this device about the user's voice calls. */
import * as v from 'valibot';
import { type Checked, texts } from '@/lib/schema';
import { callFeatureList, partyTypeList } from './values';

/**
 * These entries are spread into `self` and also wrapped as `callContact`, so a field added here
 * reaches both. Each one is optional, so an empty object passes as a contact.
 */
const contact = {
	type: v.optional(v.picklist(partyTypeList)),
	id: v.optional(v.string()),
	displayName: v.optional(v.string()),
	username: v.optional(v.string()),
	sipExtension: v.optional(v.string())
};
const callContact = v.looseObject(contact);

/** Null names no device, and neither does a missing field. */
const contractId = v.nullish(v.string());

/**
 * `self` is required while `contact` may be missing: a signal without `self` is refused as a
 * whole, since nothing would tell which end of the call this user is.
 */
const newCall = v.looseObject({
	type: v.literal('new'),
	callId: v.string(),
	service: v.string(),
	role: v.picklist(['caller', 'callee']),
	self: v.looseObject({ ...contact, contractId }),
	contact: v.optional(callContact),
	flags: v.optional(texts),
	transferredBy: v.optional(callContact),
	/** The temporary id under which this device has asked for the call. */
	requestedCallId: v.optional(v.string()),
	replacingCallId: v.optional(v.string())
});

const rejectedCallRequest = v.looseObject({ type: v.literal('rejected-call-request'), callId: v.string() });

const remoteSdp = v.looseObject({
	type: v.literal('remote-sdp'),
	callId: v.string(),
	sdp: v.looseObject({ type: v.string(), sdp: v.optional(v.string()) }),
	negotiationId: v.string(),
	streams: v.optional(v.array(v.looseObject({ tag: v.string(), id: v.string() }))),
	toContractId: contractId
});

const requestOffer = v.looseObject({
	type: v.literal('request-offer'),
	callId: v.string(),
	negotiationId: v.string(),
	toContractId: contractId
});

/**
 * `features` may name something that isn't in `callFeatureList`. `check` then drops that entry and
 * keeps the rest, so `['hold', 'fax']` is read as `['hold']`.
 */
const notification = v.looseObject({
	type: v.literal('notification'),
	callId: v.string(),
	notification: v.string(),
	features: v.optional(v.array(v.picklist(callFeatureList))),
	signedContractId: contractId
});

const registered = v.looseObject({
	type: v.literal('registered'),
	calls: v.optional(texts),
	activeCalls: v.optional(v.array(v.unknown()))
});

/**
 * Each key has to equal the `type` literal of its schema, because `serverMediaSignal` finds the
 * schema by key and the schema then compares the literal again. The types below and `isCallSignal`
 * follow from this table.
 */
const kinds = {
	new: newCall,
	'rejected-call-request': rejectedCallRequest,
	'remote-sdp': remoteSdp,
	'request-offer': requestOffer,
	notification,
	registered
};

/** Kinds that later workspaces may add are passed over. */
const unknownKind = v.looseObject({ type: v.string() });

type Kinds = (typeof kinds)[keyof typeof kinds];

/**
 * Chooses one schema by the signal's `type` before anything else is checked, so a malformed signal
 * is measured against its own kind and not against all of them.
 */
export const serverMediaSignal = v.lazy(value => {
	const type = (value as { readonly type?: unknown } | null)?.type;
	// `hasOwn` keeps inherited names out: `'constructor'` is found on every plain object, but here
	// it counts as an unknown kind.
	const known = typeof type === 'string' && Object.hasOwn(kinds, type);
	// The cast hides that an unknown kind can come through with nothing but its `type` checked.
	// Callers have to ask `isCallSignal` before they rely on `callId` or other fields.
	return (known ? kinds[type as keyof typeof kinds] : unknownKind) as Kinds;
});

export type ServerMediaSignal = Checked<Kinds>;
export type ServerCallSignal = Exclude<ServerMediaSignal, { readonly type: 'registered' }>;
export type SignalOf<Type extends ServerMediaSignal['type']> = Extract<ServerMediaSignal, { readonly type: Type }>;

/** Not for signals of kinds that are unknown here. */
export const isCallSignal = (signal: ServerMediaSignal): signal is ServerCallSignal =>
	signal.type !== 'registered' && Object.hasOwn(kinds, signal.type);

export type CallContact = Checked<typeof callContact>;
export type SelfContact = SignalOf<'new'>['self'];
export type SessionDescription = SignalOf<'remote-sdp'>['sdp'];
export type StreamId = NonNullable<SignalOf<'remote-sdp'>['streams']>[number];
