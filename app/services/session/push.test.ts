import { setTestDouble } from '@/platform/testDoubles';
import { endSession, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { registerPushToken, removePushToken } from './push';

const workspaces: Workspace[] = [];
afterEach(async () => {
	setTestDouble('pushService', undefined);
	await Promise.all(workspaces.splice(0).map(endSession));
});

test('every workspace is told once by which token it reaches this device, and again after a logout', async () => {
	const sent = ({ traffic }: Workspace) => traffic.named('push.token').map(({ given }) => given);
	for (const version of ['7.9.0', '8.0.0']) {
		const workspace = await startSession({ version });
		workspaces.push(workspace);
		await signIn('bob');
		await registerPushToken();
		setTestDouble('pushService', { getDeviceToken: () => 'device' });
		await registerPushToken();
		await registerPushToken();
		const registration = { value: 'device', type: 'gcm', appName: expect.any(String) };
		expect(sent(workspace)).toEqual([version === '8.0.0' ? { ...registration, id: expect.any(String) } : registration]);

		await removePushToken();
		await registerPushToken();
		expect(sent(workspace).slice(1)).toMatchObject([{ token: 'device' }, registration]);
		setTestDouble('pushService', undefined);
	}
});
