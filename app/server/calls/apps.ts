/** What the user tells a workspace's apps. */
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { fetchAs, withRecord } from '@/server/httpIdentity';
import { untilListening } from '@/server/loginReady';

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
			if (!isWanted() || (place && latest.get(place) !== interaction)) return '';
			const question = {
				...withRecord(interaction),
				signals: [client.controller.signal, client.whileConnected]
			};
			const read = (response: Response) => {
				if (!response.ok) throw new Error(`Failed to trigger action: ${response.status}`);
				return response.text();
			};
			return client.whileAlive(() => fetchAs(user, address, question, read));
		});
	} finally {
		if (place && latest.get(place) === interaction) latest.delete(place);
	}
}
