/** What the user tells a workspace's apps. */
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { fetchAs, withRecord } from '@/server/httpIdentity';
import { untilListening } from '@/server/loginReady';
import { BRIEF_PATIENCE } from '@/server/sdk/pauses';
import { resultOf } from '@/server/sdk/restClient';

/** By what the user acts on: the latest choice, which makes those before it pointless. */
const latest = new Map<string, object>();

/**
 * Gives the text of the app's answer, which may be empty. As apps may be slow, they are told of a few acts at a time, and
 * never of a choice that another one has replaced by then.
 * @param element In which the user has chosen something.
 * @param isWanted Asked when the act would go out, which may be a while after it was begun.
 */
export async function interactWithApp(
	appId: string,
	interaction: object,
	workspace: ConnectedWorkspace,
	element?: string,
	isWanted = () => true
): Promise<string> {
	const { server, user, client } = workspace;
	// Whoever lays out a message names the app, and mustn't lead the login elsewhere.
	if (/^\.+$/.test(appId)) throw new Error(`No app has the id "${appId}"`);
	const address = `${server}/api/apps/ui.interaction/${encodeURIComponent(appId)}/`;
	const place = element && `${address} ${element}`;
	if (place) latest.set(place, interaction);
	try {
		return await workspace.inTurnOfApp(appId, async () => {
			await untilListening(client);
			return client.pauses.heed('ui.interaction', BRIEF_PATIENCE, async () => {
				if (!isWanted() || (place && latest.get(place) !== interaction)) return '';
				const question = {
					...withRecord(interaction),
					signals: [client.controller.signal, client.whileConnected]
				};
				return client.whileAlive(() => fetchAs(user, address, question, readAnswer));
			});
		});
	} finally {
		if (place && latest.get(place) === interaction) latest.delete(place);
	}
}

async function readAnswer(response: Response): Promise<string> {
	const { ok, status } = response;
	if (ok) return response.text();
	const failure = status === 429 ? await resultOf(response) : { status };
	throw Object.assign(new Error(`Failed to trigger action: ${status}`), { reason: 'Request_failed', ...failure });
}
