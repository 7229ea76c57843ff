/** What an address tells about itself: whether there is a workspace, which version it has, and how it can be reached. */
import * as v from 'valibot';
import { getServerById } from '@/database/lookups/servers';
import i18n, { type MessageKey } from '@/i18n';
import { parseAddress } from '@/lib/addresses/addresses';
import { check } from '@/lib/schema';
import { type SupportedVersionsDocument, supportedVersionsDocument } from '@/lib/supportedVersions';
import { parseJson } from '@/lib/text';
import { onAbort } from '@/lib/waits/onAbort';
import { inTime } from '@/lib/waits/withLimit';
import { NoAnswerError } from '@/platform/lostNetwork';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { createClient } from '@/server/createClient';
import fetchWithHeaders, { fetchAs } from '@/server/httpIdentity';
import { Silence } from '@/server/sdk/answerLimit';
import { hoursUntil } from './supportedVersions/checkSupportedVersions';
import { getCloudInfo } from './supportedVersions/getCloudInfo';
import { verifyJWT } from './supportedVersions/verifyJWT';

interface Failure {
	readonly success: false;
	/** Says why, translated. */
	readonly message: string;
}

interface Workspace {
	readonly success: true;
	readonly version: string;
	/** Only when there is a new one; else what is known of them stays as it is. */
	readonly supportedVersions?: SupportedVersionsDocument;
}

export type ServerInfo = Workspace | Failure;

export type WebsocketInfo = { readonly success: true } | Failure;

const workspaceInfo = v.looseObject({
	success: v.literal(true),
	version: v.string(),
	supportedVersions: v.optional(v.unknown())
});

const signedDocument = v.looseObject({ signed: v.string() });

/** In hours. Until then the vendor isn't asked again about a workspace. */
const FRESH_FOR = 12;

/** Rejects only when it is called off. */
export async function getServerInfo(server: string, signal?: AbortSignal): Promise<ServerInfo> {
	if (!isWebAddress(server)) return failure('Invalid_URL');
	try {
		const question = { headers: { 'Content-Type': 'application/json' }, silence: Silence.URGENT, signal };
		const workspace = currentWorkspace();
		// Some workspaces tell their exact version only to those who are signed in.
		const login = workspace?.server === server && workspace.client.currentLogin;
		const address = `${server}/api/info`;
		const read = (response: Response) => response.text();
		const answer = login
			? fetchAs({ id: login.userId, token: login.authToken }, address, question, read)
			: fetchWithHeaders(address, question, read);
		const info = parseJson(await answer);
		if (!v.is(workspaceInfo, info)) return failure('No_workspace_at_URL', { contact: i18n.t('Not_VQ_Server') });
		const { version, supportedVersions: own } = info;
		const signed = v.is(signedDocument, own) ? own.signed : undefined;
		return { success: true, version, supportedVersions: await newDocument({ server, version, signed }) };
	} catch (error) {
		if (signal?.aborted) throw error;
		return failure(error instanceof NoAnswerError ? 'Workspace_too_slow' : 'Workspace_unreachable');
	}
}

/** The workspace's own document, or the vendor's where that is missing, or signed by somebody else. */
async function newDocument({
	server,
	version,
	signed
}: {
	readonly server: string;
	readonly version: string;
	readonly signed?: string;
}): Promise<SupportedVersionsDocument | undefined> {
	const own = await readDocument(signed);
	if (own) return own;
	const known = (await getServerById(server))?.supportedVersionsUpdatedAt;
	if (known && hoursUntil(known) >= -FRESH_FOR) return undefined;
	return readDocument((await getCloudInfo({ server, version }))?.signed);
}

async function readDocument(signed: string | undefined): Promise<SupportedVersionsDocument | undefined> {
	const document = await verifyJWT(signed);
	return document ? check(supportedVersionsDocument, document, 'Supported versions') : undefined;
}

/** A proxy may also leave such a request without any answer. */
const CONNECTION_LIMIT = 10_000;

/**
 * Whether a workspace that is being added takes realtime connections, which some proxies refuse. It has just answered a
 * request, so whatever goes wrong here lies in between; browsers don't say what it was.
 */
export async function getWebsocketInfo({
	server,
	signal
}: {
	readonly server: string;
	readonly signal?: AbortSignal;
}): Promise<WebsocketInfo> {
	const client = createClient(server);
	onAbort(signal, () => void client.disconnect());
	try {
		await inTime(CONNECTION_LIMIT, () => client.connect());
		return { success: true };
	} catch {
		return failure('Websocket_disabled', { contact: i18n.t('Contact_your_server_admin') });
	} finally {
		void client.disconnect();
	}
}

const failure = (key: MessageKey, parameters?: Record<string, string>): Failure => ({
	success: false,
	message: i18n.t(key, parameters)
});

/** A browser would look for an address without a scheme below the page's own. */
const isWebAddress = (address: string): boolean => /^https?:$/.test(parseAddress(address)?.protocol ?? '');
