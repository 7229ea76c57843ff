/*
 * Signs a user in to a test workspace, then grants and withdraws one call permission in the store,
 * waiting each time for the voice session to start or stop.
 */
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { updatePermission } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('the session for voice calls follows the permissions of the user', async () => {
	const workspace = await openWorkspace({
		permissions: { 'allow-internal-voice-calls': [], 'allow-external-voice-calls': [] }
	});
	await signInTo(workspace);
	// Waits for the permissions to arrive, not for a grant: an empty list of roles is truthy too.
	await until(({ permissions }) => permissions['allow-internal-voice-calls']);
	expect(mediaSessionInstance.isStarted()).toBe(false);
	store.dispatch(updatePermission('allow-internal-voice-calls', ['user']));
	await until(mediaSessionInstance.isStarted);
	store.dispatch(updatePermission('allow-internal-voice-calls', ['admin']));
	await until(() => !mediaSessionInstance.isStarted());
});
