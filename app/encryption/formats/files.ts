/**
 * Files of encrypted rooms. The workspace stores each under a name that says nothing, encrypted with a key of its own; that
 * key travels in the message, which only the room's members can read.
 */
import * as v from 'valibot';
import type { Attachment, EncryptedContent } from '@/database/models/values';
import { digestOf } from '@/lib/digest';
import { check } from '@/lib/schema';
import { b64ToBuffer } from '@/platform/crypto/encodings';
import { aesEncryptFile, calculateFileChecksum } from '@/platform/crypto/files';
import { exportAESCTR, type FileKey, generateAESCTRKey, hybridRandomBytesBase64 } from '../primitives';
import type { RoomKey, RoomKeyring } from '../roomKey';
import { decryptContent, encryptRecord, isEncryptedContent } from './content';

export interface FileRecord {
	/** Its address on the device. */
	readonly path: string;
	readonly name?: string | null;
	/** "image/png". */
	readonly type?: string | null;
	/** In bytes. */
	readonly size?: number;
	/** What a picture shows, for those who don't see it; before 8.4.0 the caption. */
	readonly description?: string | null;
	/** The text that goes along. */
	readonly msg?: string | null;
	/** Of a picture, as it is shown. */
	readonly width?: number;
	readonly height?: number;
}

/** A file as it may leave the device. */
export interface OutgoingFile<File> {
	/** Of an encrypted file, a copy that is the caller's to delete. */
	readonly file: File;
	/** What only the room's members may know of an encrypted file. */
	readonly fileContent?: EncryptedContent;
	/** The encrypted message for an encrypted file, once the workspace has given that an id and an address. */
	readonly getContent?: (id: string, url?: string) => Promise<EncryptedContent>;
}

export async function encryptFile<File extends FileRecord>(key: RoomKey, file: File): Promise<OutgoingFile<File>> {
	const { path, type } = file;
	const iv = await hybridRandomBytesBase64(16);
	const fileKey = exportAESCTR(b64ToBuffer(await generateAESCTRKey()));
	const secrets: Secrets = {
		encryption: { key: fileKey, iv },
		hashes: { sha256: await calculateFileChecksum(path) }
	};
	const name = digestOf(file.name || 'File message');
	return {
		file: { ...file, type: 'file', name, path: await aesEncryptFile(path, fileKey.k, iv, name) },
		fileContent: await encryptRecord(key, { type, typeGroup: type?.split('/')[0], name: file.name, ...secrets }),
		getContent: (id, url) => encryptRecord(key, fileMessage(file, secrets, id, url))
	};
}

interface Secrets {
	readonly encryption: { readonly key: FileKey; readonly iv: string };
	readonly hashes: { readonly sha256: string };
}

function fileMessage(file: FileRecord, secrets: Secrets, _id: string, url?: string): object {
	const { name, type, size, description, msg } = file;
	const attachment = {
		title: name,
		type: 'file',
		description,
		title_link: url,
		title_link_download: true,
		...secrets,
		...mediaFields(file, url)
	};
	const uploaded = { _id, name, type, size };
	return { attachments: [attachment], files: [uploaded], file: uploaded, ...(msg && { msg }) };
}

/** Tells readers how to show the file. */
function mediaFields({ path, type, size, width, height }: FileRecord, url?: string): Partial<Attachment> & object {
	const [, group] = /^(image|audio|video)\/./.exec(type ?? '') ?? [];
	if (!group) return { size, format: getFileExtension(path) };
	return {
		[`${group}_url`]: url,
		[`${group}_type`]: type,
		[`${group}_size`]: size,
		...(group === 'image' && width && height && { image_dimensions: { width, height } })
	};
}

const OTHER_FORMAT = 'file';

/** "PDF". A name that begins with its only dot has none. */
export function getFileExtension(path: string | null | undefined): string {
	const dot = path?.lastIndexOf('.') ?? -1;
	return (dot > 0 && path?.slice(dot + 1).toUpperCase()) || OTHER_FORMAT;
}

/** Who has sent a file, when and where is the workspace's to tell. */
const filePayload = v.object({
	name: v.optional(v.string()),
	type: v.optional(v.string()),
	typeGroup: v.optional(v.string()),
	encryption: v.optional(v.looseObject({ iv: v.string(), key: v.unknown() })),
	hashes: v.optional(v.looseObject({ sha256: v.string() }))
});

/** For lists of files. One that can't be read comes back as it is. */
export async function decryptFileContent<File extends { readonly content?: EncryptedContent | null }>(
	keyring: RoomKeyring,
	file: File
): Promise<File> {
	if (!isEncryptedContent(file.content)) return file;
	const payload = await decryptContent(keyring, file.content);
	const read = payload !== null && check(filePayload, payload, 'Encrypted file');
	return read ? { ...file, ...read } : file;
}
