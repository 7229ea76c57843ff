import { createHash, subtle as nativeSubtle } from 'react-native-quick-crypto';
import type { Digest } from './engineTypes';

/** It has the browser's operations, and types of its own for them. */
export const subtle = nativeSubtle as unknown as SubtleCrypto;

export function startSha256(): Digest {
	const hash = createHash('sha256');
	return { update: part => void hash.update(part), digest: () => new Uint8Array(hash.digest()) };
}
