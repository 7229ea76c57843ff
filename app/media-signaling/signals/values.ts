/** The words that both ends of a call and the workspace know. */

export const callFeatureList = ['audio', 'screen-share', 'transfer', 'hold'] as const;
/**
 * `as const` keeps the single words in the type. Without it the types derived below would widen to
 * `string`.
 */
export const callAnswerList = ['accept', 'reject', 'ack', 'unavailable'] as const;
export const callStateList = ['none', 'ringing', 'accepted', 'active', 'renegotiating', 'hangup'] as const;
export const clientStateList = [
	'none',
	'pending',
	'accepting',
	'waiting-for-offer',
	'waiting-for-answer',
	'generating-local-sdp',
	'activating',
	'busy-elsewhere',
	'active',
	'renegotiating',
	'hangup'
] as const;
export const contractStateList = ['proposed', 'signed', 'pre-signed', 'self-signed', 'ignored'] as const;
export const hangupReasonList = [
	'normal',
	'remote',
	'rejected',
	'unavailable',
	'transfer',
	'timeout',
	'not-answered',
	'timeout-remote-sdp',
	'timeout-local-sdp',
	'timeout-activation',
	'signaling-error',
	'service-error',
	'media-error',
	'input-error',
	'error',
	'unknown',
	'another-client'
] as const;
export const errorTypeList = ['signaling', 'service', 'other'] as const;
/**
 * The schema for `remote-sdp` takes any string as the description's type, so a value read from the
 * workspace isn't held to this list.
 */
export const descriptionTypeList = ['offer', 'answer', 'pranswer', 'rollback'] as const;
/**
 * Also checked at run time: the contacts in the workspace's signals take their `type` from this
 * list.
 */
export const partyTypeList = ['user', 'sip'] as const;
export const mediaServiceList = ['webrtc'] as const;

/**
 * Indexing with `number` gives the union of a list's words, so a word added to the list is in the
 * type as well.
 */
export type CallFeature = (typeof callFeatureList)[number];
export type CallAnswer = (typeof callAnswerList)[number];
export type CallState = (typeof callStateList)[number];
export type ClientState = (typeof clientStateList)[number];
export type ContractState = (typeof contractStateList)[number];
export type HangupReason = (typeof hangupReasonList)[number];
export type PartyType = (typeof partyTypeList)[number];
export type MediaService = (typeof mediaServiceList)[number];
/**
 * Has no list behind it. The schema of a new call spells out the same two words, so both places
 * have to change together.
 */
export type CallRole = 'caller' | 'callee';
