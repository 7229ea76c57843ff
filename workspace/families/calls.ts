/** Voice calls, and the ring signals of conference calls. */
import { isClientMediaSignal } from '../../app/media-signaling/signals/clientSignals';
import { type Family, type MethodCall, type SignedIn, signedIn } from '../server/family';
import { recordOf, text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';

export const calls: Family = {
	rest: {
		'GET media-calls.stateSignals': signedIn(({ records, person, given }) => ({
			signals: records.voiceCalls.stateSignals(person, text(given, 'contractId'))
		}))
	},
	methods: {
		/** What a client writes into somebody's stream: to the other side of a conference, or about its own voice calls. */
		'stream-notify-user': signedIn(call => {
			const [userId = '', event] = text({ key: call.parameters[0] }, 'key').split('/');
			if (event === 'media-calls' && userId === call.person._id) takeSignal(call);
			else if (event === 'video-conference') passOnRing(call, userId);
			else throw notAllowed();
		})
	}
};

function takeSignal({ records, person, parameters: [, content] }: SignedIn<MethodCall>): void {
	const signal: unknown = JSON.parse(text({ content }, 'content'));
	if (!isClientMediaSignal(signal)) throw invalidParameter('invalid media signal');
	if (!records.voiceCalls.take(person, signal)) {
		throw new Refusal('error-invalid-media-signal', `"${signal.type}" doesn't fit the call's state`);
	}
}

function passOnRing({ records, parameters: [, message] }: MethodCall, userId: string): void {
	const { uid, rid, callId } = recordOf(recordOf(message).params);
	for (const value of [uid, rid, callId]) text({ value }, 'value');
	records.streams.publishToPerson(userId, 'video-conference', message);
}
