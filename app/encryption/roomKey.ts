/**
 * The keys of encrypted rooms. A key and its id come from a member's client and are the same to the byte for everybody, so
 * the order of the fields and their encodings are part of the protocol.
 */
import { sha256 } from '@noble/hashes/sha2.js';
import * as v from 'valibot';
import { checkOrThrow } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { getHybridRandomBytes, randomUuid, rsaDecrypt, rsaEncrypt, rsaImportKey } from '@/platform/crypto/crypto';
import { b64ToBuffer, bufferToB64, bufferToB64URI, bufferToHex, utf8ToBuffer } from '@/platform/crypto/encodings';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { parseEJSON } from '@/server/ejson';
import { decodePrefixedBase64, encodePrefixedBase64 } from './primitives';

export interface RoomKey {
	readonly keyID: string;
	/** As the key itself names its cipher: "A256GCM" or "A128CBC". */
	readonly algorithm: string;
	readonly roomKey: Uint8Array<ArrayBuffer>;
	/** The key as the members pass it on: a JWK. */
	readonly sessionKeyExportedString: string;
}

/** For reading. What is written takes the room's current key. */
export interface RoomKeyring {
	readonly workspace: ConnectedWorkspace;
	readonly roomId: string;
	/** The key that bears this id, be it the room's current one or an earlier one. */
	find(keyID: string): Promise<RoomKey | null>;
	/** For quotes from another room. */
	ofRoom(rid: string): Promise<RoomKeyring | null>;
}

/** Of the kind that all clients of the workspace's version can use. */
export async function createNewRoomKey(workspace: Pick<ConnectedWorkspace, 'isAtLeast'>): Promise<RoomKey> {
	const isNewest = workspace.isAtLeast('7.13.0');
	const hasDigestIds = workspace.isAtLeast('7.0.0');
	const algorithm = isNewest ? 'A256GCM' : 'A128CBC';
	const roomKey = await getHybridRandomBytes(isNewest ? 32 : 16);
	const sessionKeyExportedString = JSON.stringify({
		kty: 'oct',
		alg: algorithm,
		k: bufferToB64URI(roomKey),
		ext: true,
		key_ops: ['encrypt', 'decrypt']
	});
	const bytes = utf8ToBuffer(sessionKeyExportedString);
	const digest = () => (hasDigestIds ? bufferToHex(sha256(bytes)) : bufferToB64(bytes)).slice(0, 12);
	return { keyID: isNewest ? await randomUuid() : digest(), algorithm, roomKey, sessionKeyExportedString };
}

const exportedKey = v.looseObject({ k: v.string(), alg: v.string() });

/** Reads a key that was encrypted for the owner of the private key. */
export async function importRoomKey(encrypted: string, privateKey: CryptoKey): Promise<RoomKey> {
	const [keyID, ciphertext] = decodePrefixedBase64(encrypted);
	const sessionKeyExportedString = await rsaDecrypt(bufferToB64(ciphertext), privateKey);
	// An error of the parser would quote the key, which is for nobody's log.
	const { k, alg } = checkOrThrow(exportedKey, parseJson(sessionKeyExportedString), 'room key');
	const roomKey = b64ToBuffer(k);
	// With any other the room couldn't be written into, and nobody would offer a better one.
	if (roomKey.length !== 16 && roomKey.length !== 32) throw new RangeError(`A room key of ${roomKey.length} bytes`);
	return { keyID, algorithm: alg, roomKey, sessionKeyExportedString };
}

/** The reverse, for one member. */
export async function exportRoomKey(
	{ keyID, sessionKeyExportedString }: RoomKey,
	publicKey: CryptoKey
): Promise<string> {
	return encodePrefixedBase64(keyID, b64ToBuffer(await rsaEncrypt(sessionKeyExportedString, publicKey)));
}

const jsonWebKey = v.looseObject({ kty: v.string(), n: v.string(), e: v.string() });

/** From the text that the workspace hands out. */
export const importPublicKey = async (text: string): Promise<CryptoKey> =>
	rsaImportKey(checkOrThrow(jsonWebKey, parseEJSON(text), 'public key') as JsonWebKey);
