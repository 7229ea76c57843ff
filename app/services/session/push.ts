/** Tells workspaces by which tokens their notifications and calls reach this device. */
import * as v from 'valibot';
import type { Server } from '@/database/models/servers/Server';
import UserPreferences from '@/database/userPreferences';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import { NO_PUSH_KEY, PUSH_TOKEN_KEY } from '@/lib/storageKeys';
import { getBundleId, getUniqueId } from '@/platform/device';
import { getDeviceToken, getLastVoipToken } from '@/platform/pushToken';
import { reply } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { callAside } from './callAside';
import { getStoredLogin } from './storedSession';

/** By workspace, the user and the tokens that it was told since the start: it needn't hear the same after every reconnect. */
const accepted = new Map<string, string>();

/** The workspace in use. Never rejects: the next connection tries again. */
export async function registerPushToken(workspace: ConnectedWorkspace): Promise<void> {
	const { server, user, version } = workspace;
	await register({ id: server, version }, user.id, async registration => {
		const { success } = await workspace.post('push.token', registration);
		return !!success;
	});
}

/**
 * One that isn't in use. It may have been signed in to before there was a token, or know an old one, and nothing else
 * would tell of its messages. Never rejects.
 */
export async function registerPushTokenAside(server: Pick<Server, 'id' | 'version'>): Promise<void> {
	const { id: userId } = getStoredLogin(server.id);
	if (!userId || UserPreferences.getString(keyOf(server.id)) === describe(userId)) return;
	await register(server, userId, async registration => {
		let isAccepted = false;
		await callAside(server.id, async client => {
			isAccepted = !!checkOrThrow(reply, await client.post('push.token', registration), 'push.token').success;
		});
		return isAccepted;
	});
}

async function register(
	{ id: server, version }: Pick<Server, 'id' | 'version'>,
	userId: string | undefined,
	send: (registration: object) => Promise<boolean>
): Promise<void> {
	const value = getDeviceToken();
	const voipToken = getLastVoipToken();
	const told = describe(userId);
	if (!value || accepted.get(server) === told) return;
	// Remembered before the answer, which may come when the user has already signed out and is forgotten here.
	accepted.set(server, told);
	const isAtLeast = (first: string) => compareServerVersion(version ?? '', 'greaterThanOrEqualTo', first);
	try {
		const isAccepted = await send({
			value,
			type: 'gcm',
			appName: getBundleId,
			...(isAtLeast('8.0.0') && { id: await getUniqueId() }),
			...(isAtLeast('8.4.0') && voipToken && { voipToken })
		});
		if (accepted.get(server) !== told) return;
		if (isAccepted) UserPreferences.setString(keyOf(server), told);
		else accepted.delete(server);
	} catch (error) {
		log(error);
		if (accepted.get(server) === told) accepted.delete(server);
	}
}

const describe = (userId: string | undefined): string =>
	JSON.stringify([userId, getDeviceToken(), getLastVoipToken() ?? '']);

const keyOf = (server: string): string => `${PUSH_TOKEN_KEY}-${server}`;

/** What the workspace says of itself counts until it says something else. */
export function notePushes(server: string, areSent: boolean): void {
	const key = `${NO_PUSH_KEY}-${server}`;
	if (areSent) UserPreferences.removeItem(key);
	else UserPreferences.setBool(key, true);
}

/** Whether pushes tell of the workspace's messages. Else the app has to listen by itself. */
export const sendsPushes = (server: string): boolean =>
	!!getDeviceToken() && !UserPreferences.contains(`${NO_PUSH_KEY}-${server}`);

/** The token by which the workspace reaches this device, as far as it is known. It is to be forgotten there, too. */
export function takePushToken(server: string): string | null {
	const [, told] = UserPreferences.getMap(keyOf(server), v.looseTuple([v.unknown(), v.nullish(v.string())])) ?? [];
	forgetPushToken(server);
	return told || getDeviceToken();
}

/** The workspace no longer knows this device, or soon won't. */
export function forgetPushToken(server: string): void {
	accepted.delete(server);
	UserPreferences.removeItem(keyOf(server));
}
