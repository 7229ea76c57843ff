/** What a client tells the workspace about its voice calls. The schemas are the contract of the format. */
import * as v from 'valibot';
import {
	callAnswerList,
	callFeatureList,
	callStateList,
	clientStateList,
	contractStateList,
	descriptionTypeList,
	errorTypeList,
	hangupReasonList,
	mediaServiceList,
	partyTypeList
} from './values';

/**
 * An empty string fails, so a blank id can't pass for a present one.
 */
const id = v.pipe(v.string(), v.minLength(1));

/**
 * Strict objects refuse unknown keys: a party with a name beside its type and id makes the whole
 * signal invalid.
 */
const party = v.strictObject({ type: v.picklist(partyTypeList), id });
/**
 * May be left out or null; a list that is given must hold known features only.
 */
const supportedFeatures = v.nullish(v.array(v.picklist(callFeatureList)));

/**
 * Spread into the schemas rather than nested, so both ids lie at the top level of a signal.
 */
const envelope = { callId: id, contractId: id };

/**
 * Belongs to a session, not a call, so it doesn't take the envelope; a `callId` here would be
 * refused as an unknown key.
 */
export const clientMediaSignalRegisterSchema = v.strictObject({
	contractId: id,
	type: v.literal('register'),
	/** An earlier session that this one replaces. */
	oldContractId: v.nullish(v.string()),
	/** Asks for the signals of the calls that go on. */
	requestSignals: v.nullish(v.boolean())
});

/**
 * The services must be given, though an empty list passes, while the features may be missing.
 */
export const clientMediaSignalRequestCallSchema = v.strictObject({
	...envelope,
	type: v.literal('request-call'),
	callee: party,
	supportedServices: v.array(v.picklist(mediaServiceList)),
	supportedFeatures
});

export const clientMediaSignalAnswerSchema = v.strictObject({
	...envelope,
	type: v.literal('answer'),
	answer: v.picklist(callAnswerList),
	supportedFeatures
});

export const clientMediaSignalHangupSchema = v.strictObject({
	...envelope,
	type: v.literal('hangup'),
	reason: v.picklist(hangupReasonList)
});

/**
 * The inner text may be missing or null, but the type of the description may not.
 */
export const clientMediaSignalLocalSDPSchema = v.strictObject({
	...envelope,
	type: v.literal('local-sdp'),
	sdp: v.strictObject({ type: v.picklist(descriptionTypeList), sdp: v.nullish(v.string()) }),
	negotiationId: v.string(),
	streams: v.nullish(v.array(v.strictObject({ tag: id, id })))
});

/**
 * The states must come from the known lists, whereas the service states are free pairs of name and
 * text.
 */
export const clientMediaSignalLocalStateSchema = v.strictObject({
	...envelope,
	type: v.literal('local-state'),
	callState: v.picklist(callStateList),
	clientState: v.picklist(clientStateList),
	contractState: v.picklist(contractStateList),
	serviceStates: v.nullish(v.record(v.string(), v.string())),
	ignored: v.nullish(v.boolean()),
	negotiationId: v.nullish(v.string())
});

/**
 * Spells out its ids as plain strings instead of using the envelope, so empty ones pass here.
 */
export const clientMediaSignalNegotiationNeededSchema = v.strictObject({
	callId: v.string(),
	contractId: v.string(),
	type: v.literal('negotiation-needed'),
	oldNegotiationId: v.string()
});

export const clientMediaSignalTransferSchema = v.strictObject({ ...envelope, type: v.literal('transfer'), to: party });

/**
 * The tones are checked only for not being empty, not for which characters they hold.
 */
export const clientMediaSignalDTMFSchema = v.strictObject({
	...envelope,
	type: v.literal('dtmf'),
	dtmf: id,
	duration: v.nullish(v.number())
});

export const clientMediaSignalErrorSchema = v.strictObject({
	...envelope,
	type: v.literal('error'),
	errorType: v.nullish(v.picklist(errorTypeList)),
	errorCode: v.nullish(v.string()),
	negotiationId: v.nullish(v.string()),
	critical: v.nullish(v.boolean()),
	errorDetails: v.nullish(v.string())
});

/**
 * The `type` literal picks the one schema to check against. A new signal must be listed here too,
 * or it is refused as a whole and missing from the derived type.
 */
export const clientMediaSignalSchema = v.variant('type', [
	clientMediaSignalLocalSDPSchema,
	clientMediaSignalErrorSchema,
	clientMediaSignalAnswerSchema,
	clientMediaSignalHangupSchema,
	clientMediaSignalDTMFSchema,
	clientMediaSignalRequestCallSchema,
	clientMediaSignalLocalStateSchema,
	clientMediaSignalRegisterSchema,
	clientMediaSignalNegotiationNeededSchema,
	clientMediaSignalTransferSchema
]);

export type ClientMediaSignal = v.InferOutput<typeof clientMediaSignalSchema>;

/**
 * Tells by true or false without throwing, and narrows the value as it is.
 */
export const isClientMediaSignal = (value: unknown): value is ClientMediaSignal => v.is(clientMediaSignalSchema, value);
