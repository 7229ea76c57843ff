/** What an address tells about itself: whether there is a workspace, and which version it has. */
import i18n from '@/i18n';
import fetchWithHeaders from '@/server/httpIdentity';
import type { HeaderFields } from '@/server/sdk/settings';
import { Sdk } from '@/server/service';

export type ServerInfo =
	| { readonly success: true; readonly version: string }
	/** The message says why, translated. */
	| { readonly success: false; readonly message: string };

const ANSWER_LIMIT = 15_000;

/** Rejects only when it is called off. */
export async function getServerInfo(server: string, signal?: AbortSignal): Promise<ServerInfo> {
	if (!isWebAddress(server)) return failure('Invalid_URL');
	const limit = AbortSignal.timeout(ANSWER_LIMIT);
	try {
		const response = await fetchWithHeaders(`${server}/api/info`, {
			headers: { 'Content-Type': 'application/json', ...sessionHeaders(server) },
			signal: signal ? AbortSignal.any([signal, limit]) : limit
		});
		const { success, version } = readInfo(await response.text());
		if (success === true && typeof version === 'string') return { success, version };
		return failure('No_workspace_at_URL', { contact: i18n.t('Not_VQ_Server') });
	} catch (error) {
		if (signal?.aborted) throw error;
		return failure(limit.aborted ? 'Workspace_too_slow' : 'Workspace_unreachable');
	}
}

const failure = (key: string, parameters?: Record<string, string>): ServerInfo => ({
	success: false,
	message: i18n.t(key, parameters)
});

/** A browser would look for an address without a scheme below the page's own. */
function isWebAddress(address: string): boolean {
	try {
		return /^https?:$/.test(new URL(address).protocol);
	} catch {
		return false;
	}
}

/** Some workspaces tell their exact version only to those who are signed in. */
function sessionHeaders(server: string): HeaderFields {
	const { client, currentLogin } = Sdk.current ?? {};
	if (client?.host !== server || !currentLogin) return {};
	return { 'X-User-Id': currentLogin.userId, 'X-Auth-Token': currentLogin.authToken };
}

function readInfo(text: string): { readonly success?: unknown; readonly version?: unknown } {
	try {
		return JSON.parse(text) ?? {};
	} catch {
		return {};
	}
}
