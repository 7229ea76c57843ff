/** Tells the workspace in use by which tokens its notifications and calls reach this device. */
import log from '@/lib/log';
import { getBundleId, getUniqueId } from '@/platform/device';
import { getDeviceToken, getLastVoipToken } from '@/platform/pushToken';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { isServerAtLeast } from '@/server/isServerAtLeast';

/** By workspace, the user and the tokens that it knows: it needn't hear the same after every reconnect. */
const accepted = new Map<string, string>();

/** Never rejects: the next connection tries again. */
export async function registerPushToken(): Promise<void> {
	const value = getDeviceToken();
	const voipToken = getLastVoipToken() ?? '';
	const workspace = currentWorkspace();
	if (!value || !workspace) return;
	const { server, user } = workspace;
	const registration = JSON.stringify([user.id, value, voipToken]);
	if (accepted.get(server) === registration) return;
	// Remembered before the answer, which may come when the user has already signed out and is forgotten here.
	accepted.set(server, registration);
	let isAccepted = false;
	const needsId = isServerAtLeast('8.0.0');
	const takesCalls = isServerAtLeast('8.4.0');
	try {
		const { success } = await workspace.post('push.token', {
			value,
			type: 'gcm',
			appName: getBundleId,
			...(needsId && { id: await getUniqueId() }),
			...(takesCalls && voipToken && { voipToken })
		});
		isAccepted = !!success;
	} catch (error) {
		log(error);
	}
	if (!isAccepted && accepted.get(server) === registration) accepted.delete(server);
}

/** Fails when the workspace can't be told. */
export async function removePushToken(): Promise<unknown> {
	const token = getDeviceToken();
	if (!token) return undefined;
	const { server, client } = connectedWorkspace();
	forgetPushToken(server);
	return client.del('push.token', { token });
}

/** The workspace no longer knows this device, or soon won't. */
export function forgetPushToken(server: string): void {
	accepted.delete(server);
}
