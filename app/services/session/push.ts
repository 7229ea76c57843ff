/** Tells the workspace in use by which token its notifications reach this device. */
import log from '@/lib/log';
import { getBundleId, getUniqueId } from '@/platform/device';
import { getDeviceToken } from '@/platform/pushToken';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { isServerAtLeast } from '@/server/isServerAtLeast';

/** The workspace that was told last, and the token: it needn't hear the same after every reconnect. */
let accepted = '';

export async function registerPushToken(): Promise<void> {
	const value = getDeviceToken();
	const workspace = currentWorkspace();
	const registration = `${workspace?.server} ${value}`;
	if (!value || !workspace || registration === accepted) return;
	const needsId = isServerAtLeast('8.0.0');
	try {
		const id = needsId ? await getUniqueId() : undefined;
		const { success } = await workspace.post('push.token', { value, type: 'gcm', appName: getBundleId, id });
		if (success) accepted = registration;
	} catch (error) {
		log(error);
	}
}

/** Fails when the workspace can't be told. */
export async function removePushToken(): Promise<unknown> {
	const token = getDeviceToken();
	if (!token) return undefined;
	accepted = '';
	return connectedWorkspace().client.del('push.token', { token });
}
