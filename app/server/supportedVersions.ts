import { SUPPORTED_VERSIONS_URL } from '@/lib/buildSettings';
import { headers } from './httpIdentity';

/**
 * Asks the vendor which versions of this workspace the app goes with. The answer is a signed document; whoever reads it
 * checks that, since it comes as it is, whatever its status.
 */
export async function getSupportedVersionsCloud(
	uniqueId: string,
	domain: string,
	signal?: AbortSignal
): Promise<Response> {
	if (!SUPPORTED_VERSIONS_URL) throw new Error('This build knows no service for supported versions');
	const query = new URLSearchParams({ uniqueId, domain, source: 'mobile' });
	return fetch(`${SUPPORTED_VERSIONS_URL}/v2/server/supportedVersions?${query}`, { headers, signal });
}
