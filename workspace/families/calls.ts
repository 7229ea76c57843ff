/** Voice calls. */
import { isClientMediaSignal } from '../../app/media-signaling/signals/clientSignals';
import { type Family, type MethodCall, type SignedIn, signedIn } from '../server/family';
import { text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { passOnRing } from './conferences';

export const calls: Family = {
	rest: {
		'GET media-calls.stateSignals': signedIn(({ records, person, given }) => ({
			signals: records.voiceCalls.stateSignals(person, text(given, 'contractId'))
		}))
	},
	methods: {
		/** What a client writes into somebody's stream: to the other side of a conference, or about its own voice calls. */
		'stream-notify-user': signedIn(call => {
			// `u1/media-calls` gives the user `u1` and the event `media-calls`. Without a slash
			// `event` is undefined, matches neither branch and ends in the refusal.
			const [userId = '', event] = text({ key: call.parameters[0] }, 'key').split('/');
			// Voice signals are taken just from a person's own stream, while a ring names the
			// other side's, so `passOnRing` gets the user id to check it.
			if (event === 'media-calls' && userId === call.person._id) takeSignal(call);
			else if (event === 'video-conference') passOnRing(call, userId);
			else throw notAllowed();
		})
	}
};

function takeSignal({ records, person, parameters: [, content] }: SignedIn<MethodCall>): void {
	const signal: unknown = JSON.parse(text({ content }, 'content'));
	if (!isClientMediaSignal(signal)) throw invalidParameter('invalid media signal');
	// The guard above checks the signal's shape; whether it suits the call at this moment is for
	// `voiceCalls` to say.
	if (!records.voiceCalls.take(person, signal)) {
		throw new Refusal('error-invalid-media-signal', `"${signal.type}" doesn't fit the call's state`);
	}
}
