/*
 * Registers push tokens with test workspaces and looks at the push.token calls that reach them.
 * One is sent only when the user or a token differs from what that workspace was last told, so
 * each step builds on the calls before it.
 */
import { setTestDouble } from '@/platform/testDoubles';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { registerPushToken, takePushToken } from './push';

const workspaces: Workspace[] = [];
afterEach(async () => {
	setTestDouble('pushService', undefined);
	// splice(0) empties the list while handing it over, so no session is ended twice.
	await Promise.all(workspaces.splice(0).map(endSession));
});

const open = async (version: string) => {
	const workspace = await startSession({ version });
	workspaces.push(workspace);
	await signIn('bob');
	return workspace;
};
const sent = ({ traffic }: Workspace) => traffic.named('push.token').map(({ given }) => given);
const have = (device: string, call?: string) =>
	setTestDouble('pushService', { getDeviceToken: () => device, getLastVoipToken: () => call ?? null });

const old = { value: 'device', type: 'gcm', appName: expect.any(String) };
const named = { ...old, id: expect.any(String) };

test.each([
	['7.9.0', old],
	['8.3.0', named],
	['8.4.0', { ...named, voipToken: 'call' }]
])('a workspace of version %s is told once by which tokens it reaches this device', async (version, registration) => {
	const workspace = await open(version);
	// There is no device token yet, so this sends nothing.
	await registerPushToken(connectedWorkspace());
	have('device', 'call');
	await registerPushToken(connectedWorkspace());
	await registerPushToken(connectedWorkspace());
	expect(sent(workspace)).toEqual([registration]);

	// The call token is part of what is compared: a new one causes a second registration even
	// below 8.4.0, where it isn't sent along.
	have('device', 'another');
	await registerPushToken(connectedWorkspace());
	expect(sent(workspace)).toHaveLength(2);
	// Taking the token also forgets what was told, so the next call registers a third time.
	expect(takePushToken(workspace.url)).toBe('device');
	await registerPushToken(connectedWorkspace());
	expect(sent(workspace).slice(2)).toMatchObject([old]);
});

test("a second workspace is told too, and the first needn't hear it again", async () => {
	have('device');
	const first = await open('8.0.0');
	await registerPushToken(connectedWorkspace());
	const second = await open('8.0.0');
	await registerPushToken(connectedWorkspace());
	openWorkspace(first.url);
	await signIn('bob');
	await registerPushToken(connectedWorkspace());
	expect([sent(first), sent(second)]).toEqual([[named], [named]]);
	// Another user id on the same device counts as new.
	await signIn('alice');
	await registerPushToken(connectedWorkspace());
	expect(sent(first)).toHaveLength(2);
});
