/** What the user tells a workspace's apps. */
import type { ConnectedWorkspace } from './connectedWorkspace';
import fetchWithHeaders, { loginHeaders } from './httpIdentity';

/** Gives the text of the app's answer, which may be empty. It takes as long as the app does. */
export async function interactWithApp(
	appId: string,
	interaction: object,
	{ server, user }: Pick<ConnectedWorkspace, 'server' | 'user'>
): Promise<string> {
	// Whoever lays out a message names the app, and mustn't lead the login elsewhere.
	if (/^\.+$/.test(appId)) throw new Error(`No app has the id "${appId}"`);
	const response = await fetchWithHeaders(`${server}/api/apps/ui.interaction/${encodeURIComponent(appId)}/`, {
		method: 'POST',
		headers: { 'Content-Type': 'application/json', ...loginHeaders(user) },
		body: JSON.stringify(interaction)
	});
	if (!response.ok) throw new Error(`Failed to trigger action: ${response.status}`);
	return response.text();
}
