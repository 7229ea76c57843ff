import * as v from 'valibot';
import { SUPPORTED_VERSIONS_URL } from '@/lib/buildSettings';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import fetchWithHeaders from '@/server/httpIdentity';
import { Silence } from '@/server/sdk/answerLimit';
import { getSupportedVersionsCloud } from '@/server/supportedVersions';

const settingsReply = v.looseObject({
	settings: v.array(v.looseObject({ _id: v.string(), value: v.unknown() }))
});

const cloudInfo = v.looseObject({ signed: v.optional(v.string()) });

interface AskedWorkspace {
	readonly server: string;
	/** By it the workspace takes a request for one setting in this form or that. */
	readonly version: string;
}

/** What the vendor says of a workspace's supported versions, or null when it can't be had. */
export async function getCloudInfo(workspace: AskedWorkspace): Promise<{ readonly signed?: string } | null> {
	if (!SUPPORTED_VERSIONS_URL) return null;
	const signal = AbortSignal.timeout(Silence.BRIEF);
	try {
		const uniqueId = await getUniqueId(workspace, signal);
		const response = await getSupportedVersionsCloud(uniqueId, workspace.server, signal);
		return checkOrThrow(cloudInfo, await response.json(), 'Supported versions');
	} catch (error) {
		log(error);
		return null;
	}
}

/** Empty for a workspace that keeps it to itself: the vendor may still know the address. */
async function getUniqueId({ server, version }: AskedWorkspace, signal: AbortSignal): Promise<string> {
	const query = compareServerVersion(version, 'greaterThanOrEqualTo', '7.0.0')
		? '_id=uniqueID'
		: `query=${encodeURIComponent(JSON.stringify({ _id: 'uniqueID' }))}`;
	const address = `${server}/api/v1/settings.public?${query}`;
	const reply = await fetchWithHeaders(address, { signal }, response => response.json());
	const { settings } = checkOrThrow(settingsReply, reply, 'settings.public');
	// An old workspace that doesn't know the question answers with all its settings.
	return String(settings.find(({ _id }) => _id === 'uniqueID')?.value ?? '');
}
