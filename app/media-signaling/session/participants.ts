/*
 * Gives the screens a uniform view of both sides of a call. Identity is copied once when a
 * participant is built, while mute, hold and contact are getters that go back to the call, so a
 * participant can be kept without going stale.
 */
import type { CallContact } from '../signals/serverSignals';
import type { CallRole, PartyType } from '../signals/values';
import type { ClientMediaCall } from './ClientMediaCall';

/** One party of a call, as the screens see it. What changes during the call is read from it at every look. */
export interface CallParticipant {
	readonly local: boolean;
	readonly participantId: string;
	readonly actorType: PartyType;
	readonly actorId: string;
	readonly role: CallRole;
	readonly muted: boolean;
	readonly held: boolean;
	readonly contact: CallContact;
}

export interface LocalParticipant extends CallParticipant {
	setMuted(muted: boolean): void;
	setHeld(held: boolean): void;
}

export function localParticipantOf(call: ClientMediaCall): LocalParticipant {
	const { userId } = call.config;
	return {
		local: true,
		participantId: userId,
		actorType: 'user',
		actorId: userId,
		get role() {
			return call.role;
		},
		get muted() {
			return call.media.muted;
		},
		get held() {
			return call.media.held;
		},
		// Until the call knows its own contact, a minimal one is built from the user's id.
		get contact() {
			return call.selfContact ?? { type: 'user', id: userId };
		},
		setMuted: muted => call.media.setMuted(muted),
		setHeld: held => call.media.setHeld(held)
	};
}

export function remoteParticipantOf(call: ClientMediaCall): CallParticipant {
	const { type, id } = call.contact;
	// Type and id are fixed below for the participant's lifetime, so the call must have its
	// contact before this is called.
	if (!type || !id) throw new Error('Unable to initialize remote participant without actor identification');
	return {
		local: false,
		participantId: type === 'user' ? id : `${type}/${id}`,
		actorType: type,
		actorId: id,
		role: call.role === 'caller' ? 'callee' : 'caller',
		// The remote side's state can only be read here; the setters exist on the local
		// participant alone.
		get muted() {
			return call.media.remoteMute;
		},
		get held() {
			return call.media.remoteHeld;
		},
		get contact() {
			return call.contact;
		}
	};
}
