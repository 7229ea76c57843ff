/**
 * Texts as they travel through an encrypted room. Messages and files are records within such texts. The form goes with the
 * room's key, and every client in the room writes and reads the same.
 */
import type { EncryptedContent } from '@/database/models/values';
import log from '@/lib/log';
import { parseJson } from '@/lib/text';
import { aesDecrypt, aesEncrypt, aesGcmDecrypt, aesGcmEncrypt, getHybridRandomBytes } from '@/platform/crypto/crypto';
import {
	b64ToBuffer,
	bufferToB64,
	bufferToHex,
	bufferToUtf8,
	joinVectorData,
	splitVectorData,
	utf8ToBuffer
} from '@/platform/crypto/encodings';
import { fromEJSON, stringifyEJSON } from '@/server/ejson';
import type { RoomKey, RoomKeyring } from '../roomKey';

const GCM_KEY = 'A256GCM';

const V2 = 'vq.v2.aes-sha2';
const V1 = 'vq.v1.aes-sha2';

/** In the older form the key's id has this length and stands before the text. */
const V1_KEY_ID = 12;

export const isEncryptedContent = (content: EncryptedContent | null | undefined): content is EncryptedContent =>
	content?.algorithm === V1 || content?.algorithm === V2;

export async function encryptText({ keyID, algorithm, roomKey }: RoomKey, text: string): Promise<EncryptedContent> {
	const isGcm = algorithm === GCM_KEY;
	const iv = await getHybridRandomBytes(isGcm ? 12 : 16);
	const encrypt = isGcm ? aesGcmEncrypt : aesEncrypt;
	const ciphertext = await encrypt(bufferToB64(utf8ToBuffer(text)), bufferToHex(roomKey), bufferToHex(iv));
	return isGcm
		? { algorithm: V2, kid: keyID, iv: bufferToB64(iv), ciphertext }
		: { algorithm: V1, ciphertext: keyID + bufferToB64(joinVectorData(iv, b64ToBuffer(ciphertext))) };
}

export const encryptRecord = (key: RoomKey, record: object): Promise<EncryptedContent> =>
	encryptText(key, stringifyEJSON(record));

interface ParsedContent {
	readonly kid: string;
	readonly iv: Uint8Array<ArrayBuffer>;
	/** Base64. */
	readonly ciphertext: string;
}

/** Messages from before there was a `content` have the text of the older form in its place. */
export function parse(content: EncryptedContent | string): ParsedContent {
	if (typeof content !== 'string' && content.algorithm === V2) {
		const { kid, iv, ciphertext } = content;
		return { kid: String(kid), iv: b64ToBuffer(String(iv)), ciphertext };
	}
	const text = typeof content === 'string' ? content : content.ciphertext;
	const [iv, ciphertext] = splitVectorData(b64ToBuffer(text.slice(V1_KEY_ID)));
	return { kid: text.slice(0, V1_KEY_ID), iv, ciphertext: bufferToB64(ciphertext) };
}

/** The record within, or nothing when the user has no key for it or somebody has damaged it. */
export async function decryptContent(
	keyring: RoomKeyring,
	content: EncryptedContent | string | null | undefined
): Promise<unknown> {
	if (!content) return null;
	try {
		const { kid, iv, ciphertext } = parse(content);
		const key = await keyring.find(kid);
		if (!key) return null;
		const decrypt = key.algorithm === GCM_KEY ? aesGcmDecrypt : aesDecrypt;
		const text = await decrypt(ciphertext, bufferToHex(key.roomKey), bufferToHex(iv));
		// An error of the parser would quote the text, which is for nobody's log.
		return fromEJSON<unknown>(parseJson(bufferToUtf8(b64ToBuffer(text))) ?? null);
	} catch (error) {
		log(error);
		return null;
	}
}
