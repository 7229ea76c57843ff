import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { updatePermission } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('the session for voice calls follows the permissions of the user', async () => {
	const init = jest.spyOn(mediaSessionInstance, 'init');
	const workspace = await openWorkspace({ permissions: { 'allow-internal-voice-calls': [] } });
	await signInTo(workspace);
	await until(({ permissions }) => permissions['allow-internal-voice-calls']);
	expect(init).not.toHaveBeenCalled();

	const reset = jest.spyOn(mediaSessionInstance, 'reset');
	store.dispatch(updatePermission('allow-internal-voice-calls', ['user']));
	await until(() => init.mock.calls.length);
	expect([init.mock.calls[0], reset.mock.calls]).toEqual([[store.getState().login.user.id], []]);
	store.dispatch(updatePermission('allow-internal-voice-calls', ['admin']));
	await until(() => reset.mock.calls.length);
});
