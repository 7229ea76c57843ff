/** Tells the workspace in use by which token its notifications reach this device. */
import log from '@/lib/log';
import { getBundleId, getUniqueId } from '@/platform/device';
import { getDeviceToken } from '@/platform/pushToken';
import { isServerAtLeast } from '@/server/isServerAtLeast';
import type { Reply } from '@/server/reply';
import { Sdk } from '@/server/service';

/** The workspace that was told last, and the token: it needn't hear the same after every reconnect. */
let accepted = '';

export async function registerPushToken(): Promise<void> {
	const value = getDeviceToken();
	const registration = `${Sdk.current?.client.host} ${value}`;
	if (!value || !Sdk.current || registration === accepted) return;
	const needsId = isServerAtLeast('8.0.0');
	try {
		const id = needsId ? await getUniqueId() : undefined;
		const { success } = await Sdk.post<Reply>('push.token', { value, type: 'gcm', appName: getBundleId, id });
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
	if (!Sdk.current) throw new Error('No workspace is connected');
	return Sdk.current.del('push.token', { token });
}
