/*
 * Plays through a call that ends while its service is still starting, with a set standing for the
 * services that run.
 */
import { setTestDouble } from '../testDoubles';
import { startCallService, stopCallService } from './voipModule';

afterEach(() => setTestDouble('VoipModule', undefined));

test('a call that is over before its service has begun leaves none running', async () => {
	const services = new Set<string>();
	setTestDouble('VoipModule', {
		startVoipCallService: async (callId: string) => {
			// Puts the adding off until after the stop below, whose delete then finds nothing;
			// only the second stop, made by startCallService itself, empties the set.
			await Promise.resolve();
			services.add(callId);
		},
		stopVoipCallService: (callId: string) => services.delete(callId)
	});
	const started = startCallService('call');
	stopCallService('call');
	await started;
	expect([...services]).toEqual([]);
});
