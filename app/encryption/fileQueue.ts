/** Decrypts the files that people download from encrypted rooms. */
import * as v from 'valibot';
import type { Attachment } from '@/database/models/values';
import { checkOrThrow } from '@/lib/schema';
import { fewAtATime } from '@/lib/waits/fewAtATime';
import { aesDecryptFile, calculateFileChecksum } from '@/platform/crypto/files';
import { deleteFile } from '@/platform/files/files';

export const MAX_CONCURRENT_QUEUE = 5;

const inTurn = fewAtATime(MAX_CONCURRENT_QUEUE, 'oldest');

type FileEncryption = NonNullable<Attachment['encryption']>;

export const addFileToDecryptFileQueue = (
	path: string,
	encryption: FileEncryption,
	checksum: string
): Promise<string | undefined> => inTurn(() => decryptFile(path, encryption, checksum));

const fileKey = v.looseObject({ k: v.string() });

/**
 * Decrypts a file in its place and resolves with its address, or with nothing when the result isn't what was sent: it is
 * deleted then.
 * @param checksum SHA-256 of the file that was sent.
 */
async function decryptFile(path: string, { key, iv }: FileEncryption, checksum: string): Promise<string | undefined> {
	const { k } = checkOrThrow(fileKey, key, 'Key of an encrypted file');
	const decrypted = await aesDecryptFile(path, k, iv);
	if ((await calculateFileChecksum(decrypted)) === checksum) return decrypted;
	await deleteFile(decrypted);
	return undefined;
}
