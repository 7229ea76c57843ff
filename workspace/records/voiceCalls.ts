/**
 * The voice calls of the workspace. It passes on what the two devices say to each other, and decides by itself what a call
 * has come to: who may ring whom, which of a person's devices has it, and when it has lasted too long without a result.
 */
// Not the page's timers: tests run this server inside a page, and may hold its clock.
import { clearTimeout, setTimeout } from 'node:timers';
import type { ClientMediaSignal } from '../../app/media-signaling/signals/clientSignals';
import type { Streams } from '../server/streams';
import { randomId } from './ids';
import type { People, Person } from './people';
import type { Permissions } from './permissions';
import { Telephone } from './telephone';

type SignalOf<Type extends ClientMediaSignal['type']> = Extract<ClientMediaSignal, { type: Type }>;
type LocalDescription = Pick<SignalOf<'local-sdp'>, 'sdp' | 'negotiationId' | 'streams'>;
type Signal = Readonly<Record<string, unknown>>;

interface Party {
	readonly contact: Signal;
	/** None at the far end of a telephone number. */
	readonly person?: Person;
	readonly telephone?: Telephone;
	/** The device that has the call. A callee's is known once one of theirs has answered. */
	contractId?: string;
}

export interface VoiceCall {
	readonly id: string;
	/** As the caller's device names it until it knows the id. */
	readonly requestedCallId: string;
	readonly caller: Party;
	readonly callee: Party;
	readonly features: readonly string[];
	state: 'ringing' | 'accepted' | 'active';
	/** Devices of the callee's that can't take it. */
	readonly unavailable: Set<string>;
	negotiation?: { readonly id: string; readonly offersFrom: Party; offer?: Signal; answer?: Signal };
	/** Those dialled while it lasts. */
	tones: string;
	limit?: NodeJS.Timeout;
}

/** How long a telephone rings before it answers, in milliseconds. */
const RINGING_TIME = 1000;

/** How long a call may stay in a state without news, in milliseconds. Devices report once a minute. */
const LIMITS = { ringing: 60_000, accepted: 30_000, active: 150_000 };

/** As people write it, with its spaces and strokes. */
const NUMBER = /^\+?[\d\s()*#./-]*\d[\d\s()*#./-]*$/;

export class VoiceCalls {
	readonly limits = { ...LIMITS };
	/** Whether somebody who is in a call can be rung up by others. */
	callWaiting = false;
	private readonly calls = new Map<string, VoiceCall>();
	private readonly ended = new Set<string>();
	/** The devices that take calls: whose they are, by their ids. */
	private readonly contracts = new Map<string, string>();

	constructor(
		private readonly people: People,
		private readonly permissions: Permissions,
		private readonly streams: Streams
	) {}

	all(): VoiceCall[] {
		return [...this.calls.values()];
	}

	of(person: Person): VoiceCall[] {
		return this.all().filter(({ caller, callee }) => caller.person === person || callee.person === person);
	}

	/** False for a signal that a device may not send in this state of the call. */
	take(person: Person, signal: ClientMediaSignal): boolean {
		if (signal.type === 'register') return this.register(person, signal);
		// Another person may have signed in on the device.
		if (this.contracts.get(signal.contractId) !== person._id) return false;
		if (signal.type === 'request-call') return this.request(person, signal);
		const call = this.calls.get(signal.callId);
		// Devices may not have heard of its end yet.
		if (!call) return this.ended.has(signal.callId);
		const own = [call.caller, call.callee].find(party => party.person === person);
		if (!own) return false;
		const takenElsewhere = own.contractId !== undefined && own.contractId !== signal.contractId;
		if (signal.type === 'answer') return this.answer(call, own, signal);
		// Where they talk on one device, a ring that runs out or is declined on another ends nothing.
		if (signal.type === 'hangup') return (takenElsewhere && signal.reason !== 'another-client') || this.end(call);
		if (takenElsewhere) return signal.type === 'local-state';
		this.restartLimit(call);
		if (signal.type === 'local-state') return this.noteState(call, signal);
		if (signal.type === 'local-sdp') return this.passOn(call, own, signal);
		if (signal.type === 'negotiation-needed') return this.renegotiate(call, own, signal);
		if (signal.type === 'error') return signal.critical ? this.end(call) : true;
		if (signal.type !== 'dtmf' || call.state === 'ringing') return false;
		call.tones += signal.dtmf;
		call.callee.telephone?.hear(signal.dtmf);
		return true;
	}

	/** What this device has to know of the calls that go on. */
	stateSignals(person: Person, contractId: string): Signal[] {
		return this.of(person).flatMap(call => {
			const own = call.caller.person === person ? call.caller : call.callee;
			if (own.contractId && own.contractId !== contractId) return [];
			const { negotiation } = call;
			const signals: Signal[] = [this.describe(call, own)];
			if (call.state !== 'ringing') signals.push(accepted(call, own));
			if (negotiation?.offersFrom === own && !negotiation.offer) signals.push(offerRequest(call, own));
			const description = negotiation?.offersFrom === own ? negotiation.answer : negotiation?.offer;
			if (description) signals.push(description);
			return signals;
		});
	}

	end(call: VoiceCall): true {
		clearTimeout(call.limit);
		call.callee.telephone?.hangUp();
		this.ended.add(call.id);
		if (this.calls.delete(call.id)) this.tellBoth(call, { type: 'notification', notification: 'hangup' });
		return true;
	}

	stop(): void {
		for (const { limit, callee } of this.all()) {
			clearTimeout(limit);
			callee.telephone?.hangUp();
		}
	}

	private register(person: Person, { contractId }: SignalOf<'register'>): true {
		this.contracts.set(contractId, person._id);
		const calls = this.of(person).filter(({ caller, callee }) =>
			[caller, callee].some(party => party.person === person && (party.contractId ?? contractId) === contractId)
		);
		this.tell({ person }, { type: 'registered', calls: calls.map(({ id }) => id), activeCalls: [] });
		return true;
	}

	private request(person: Person, signal: SignalOf<'request-call'>): true {
		const { callee, callId: requestedCallId, contractId, supportedFeatures } = signal;
		const other = this.partyFor(person, callee);
		if (!other || this.of(person).length) {
			this.tell({ person }, { type: 'rejected-call-request', callId: requestedCallId });
			return true;
		}
		const call: VoiceCall = {
			id: randomId(),
			requestedCallId,
			caller: { ...partyOf(person), contractId },
			callee: other,
			features: supportedFeatures ?? [],
			state: 'ringing',
			unavailable: new Set(),
			tones: ''
		};
		this.calls.set(call.id, call);
		this.restartLimit(call);
		for (const party of [call.caller, call.callee]) this.tell(party, this.describe(call, party));
		if (other.telephone) setTimeout(() => this.accept(call, call.features), RINGING_TIME).unref();
		return true;
	}

	/** Whom the person may ring, if the callee can be rung up now. */
	private partyFor({ _id, roles }: Person, { type, id }: SignalOf<'request-call'>['callee']): Party | undefined {
		if (type === 'sip') {
			const mayDial = this.permissions.holds(roles, 'allow-external-voice-calls') && NUMBER.test(id);
			return mayDial ? { contact: { type, id, displayName: id }, telephone: new Telephone() } : undefined;
		}
		const other = this.people.byIdOrNone(id);
		const mayRing = this.permissions.holds(roles, 'allow-internal-voice-calls');
		if (!other || other._id === _id || !mayRing) return undefined;
		return this.callWaiting || !this.of(other).length ? partyOf(other) : undefined;
	}

	private answer(call: VoiceCall, own: Party, { answer, contractId, supportedFeatures }: SignalOf<'answer'>): boolean {
		if (answer === 'ack') return true;
		// The device has lost it, as by a crash.
		if (answer === 'unavailable' && own.contractId === contractId) return this.end(call);
		if (own !== call.callee || call.state !== 'ringing') return false;
		if (answer === 'reject') return this.end(call);
		if (answer === 'unavailable') {
			call.unavailable.add(contractId);
			const devices = [...this.contracts].filter(([, owner]) => owner === own.person?._id);
			return devices.every(([id]) => call.unavailable.has(id)) ? this.end(call) : true;
		}
		own.contractId = contractId;
		return this.accept(call, supportedFeatures ?? []);
	}

	private accept(call: VoiceCall, known: readonly string[]): boolean {
		if (call.state !== 'ringing' || !this.calls.has(call.id)) return false;
		this.advance(call, 'accepted');
		const features = call.features.filter(feature => known.includes(feature));
		for (const party of [call.caller, call.callee]) this.tell(party, { ...accepted(call, party), features });
		return this.negotiate(call, call.caller);
	}

	private noteState(call: VoiceCall, { callState }: SignalOf<'local-state'>): true {
		if (callState === 'active' && call.state === 'accepted') {
			this.advance(call, 'active');
			this.tellBoth(call, { type: 'notification', notification: 'active' });
		}
		return true;
	}

	private passOn(call: VoiceCall, own: Party, { sdp, negotiationId, streams }: LocalDescription): boolean {
		const { negotiation } = call;
		if (negotiation?.id !== negotiationId) return false;
		const isOffer = own === negotiation.offersFrom;
		if (sdp.type !== (isOffer ? 'offer' : 'answer') || (!isOffer && !negotiation.offer)) return false;
		const other = own === call.caller ? call.callee : call.caller;
		const toContractId = other.contractId;
		const signal = { type: 'remote-sdp', callId: call.id, sdp, negotiationId, streams, toContractId };
		if (isOffer) negotiation.offer = signal;
		else negotiation.answer = signal;
		this.tell(other, signal);
		if (other.telephone && sdp.sdp) void this.answerByTelephone(call, other.telephone, sdp.sdp);
		return true;
	}

	private async answerByTelephone(call: VoiceCall, telephone: Telephone, offer: string): Promise<void> {
		const { negotiation } = call;
		const sdp = await telephone.answer(offer).catch(() => undefined);
		if (!sdp) this.end(call);
		// The caller may have hung up meanwhile.
		if (!this.calls.has(call.id)) telephone.hangUp();
		else if (negotiation && sdp) {
			this.passOn(call, call.callee, { sdp: { type: 'answer', sdp }, negotiationId: negotiation.id });
		}
	}

	/** A wish that comes during a negotiation is part of it: only the first to ask is heard. */
	private renegotiate(call: VoiceCall, own: Party, { oldNegotiationId }: SignalOf<'negotiation-needed'>): boolean {
		if (call.state === 'ringing') return false;
		const { negotiation } = call;
		return negotiation?.answer && negotiation.id === oldNegotiationId ? this.negotiate(call, own) : true;
	}

	private negotiate(call: VoiceCall, offersFrom: Party): true {
		call.negotiation = { id: randomId(), offersFrom };
		this.tell(offersFrom, offerRequest(call, offersFrom));
		return true;
	}

	private advance(call: VoiceCall, state: VoiceCall['state']): void {
		call.state = state;
		this.restartLimit(call, true);
	}

	/** However much the devices report, nobody rings or connects for ever. */
	private restartLimit(call: VoiceCall, isNewState = call.state === 'active' || !call.limit): void {
		if (!isNewState) return;
		clearTimeout(call.limit);
		call.limit = setTimeout(() => this.end(call), this.limits[call.state]);
		call.limit.unref();
	}

	private describe(call: VoiceCall, own: Party): Signal {
		const { id: callId, caller, callee, requestedCallId } = call;
		const isCaller = own === caller;
		return {
			type: 'new',
			callId,
			service: 'webrtc',
			role: isCaller ? 'caller' : 'callee',
			self: { ...own.contact, ...(own.contractId && { contractId: own.contractId }) },
			contact: (isCaller ? callee : caller).contact,
			flags: [],
			...(isCaller && { requestedCallId })
		};
	}

	private tellBoth(call: VoiceCall, signal: Signal): void {
		for (const party of [call.caller, call.callee]) this.tell(party, { ...signal, callId: call.id });
	}

	/** All devices of a person hear it. */
	private tell({ person }: Pick<Party, 'person'>, signal: Signal): void {
		if (person) this.streams.publishToPerson(person._id, 'media-signal', signal);
	}
}

const partyOf = (person: Person): Party => {
	const { _id: id, username, name: displayName } = person;
	return { contact: { type: 'user', id, username, displayName }, person };
};

const accepted = ({ id: callId, features }: VoiceCall, { contractId: signedContractId }: Party): Signal => ({
	type: 'notification',
	callId,
	notification: 'accepted',
	signedContractId,
	features
});

const offerRequest = ({ id: callId, negotiation }: VoiceCall, { contractId: toContractId }: Party): Signal => ({
	type: 'request-offer',
	callId,
	negotiationId: negotiation?.id,
	toContractId
});
