import { SUPPORTED_VERSIONS_KEY } from '@/lib/buildSettings';
import { rsaVerify } from '@/platform/crypto/crypto';
import { b64ToBuffer, bufferToUtf8 } from '@/platform/crypto/encodings';

/** What a compact JSON web signature (RS256) says, or null unless the issuer that this build trusts has signed it. */
export async function verifyJWT(token: string | null | undefined): Promise<unknown> {
	const [header, payload, signature] = token?.split('.') ?? [];
	if (!header || !payload || !signature || !SUPPORTED_VERSIONS_KEY) return null;
	try {
		const { alg } = parse(header) as { readonly alg?: unknown };
		if (alg !== 'RS256') return null;
		// The text as it came: written anew it might read the same and be another one.
		const isGenuine = await rsaVerify(signature, `${header}.${payload}`, SUPPORTED_VERSIONS_KEY, 'SHA256');
		return isGenuine ? parse(payload) : null;
	} catch {
		return null;
	}
}

const parse = (part: string): unknown => JSON.parse(bufferToUtf8(b64ToBuffer(part)));
