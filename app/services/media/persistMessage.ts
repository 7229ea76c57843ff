/** Writes into the records of messages where the device keeps a file that was downloaded. */
import { copiesOf } from '@/database/lookups/messages';
import type { Attachment } from '@/database/models/values';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { decodeOrNothing } from '@/helpers/fileNames';
import { getFileInfo } from '@/platform/files/files';

export interface StoredFile {
	readonly messageId: string;
	readonly uri: string;
	readonly isEncrypted: boolean;
	/** Where it was downloaded from. */
	readonly url: string;
}

/** The pictures of a room arrive in quick succession: those that come before a write has begun share it. */
const waiting = new Map<WorkspaceDatabase, { readonly files: StoredFile[]; readonly written: Promise<void> }>();

export async function persistMessage(file: StoredFile, database: WorkspaceDatabase): Promise<void> {
	if (!file.messageId) return;
	const known = waiting.get(database);
	const files = known?.files ?? [];
	files.push(file);
	const written = known?.written ?? Promise.resolve().then(() => writeFiles(files, database));
	waiting.set(database, { files, written });
	await written;
}

const writeFiles = (files: readonly StoredFile[], database: WorkspaceDatabase): Promise<void> =>
	writeChanges(database, async () => {
		waiting.delete(database);
		const ids = files.map(({ messageId }) => messageId);
		const rows = await copiesOf(ids, database);
		return changes => {
			for (const row of rows) {
				const own = files.filter(({ messageId }) => messageId === row.id);
				changes.update(row, () => {
					row.attachments = own.reduce(withLocalFile, row.attachments ?? []);
				});
			}
		};
	});

const withLocalFile = (attachments: readonly Attachment[], { url, uri, isEncrypted }: StoredFile): Attachment[] =>
	attachments.map(attachment => {
		// The title of a card leads to a page, and has to go on doing so.
		const isFree =
			isSentFile(attachment) || !attachment.title_link || attachment.title_link === linkOfMedia(attachment);
		if (!isFree || !matchDownloadUrl(attachment, url)) return attachment;
		const { e2e: _, ...rest } = attachment;
		return { ...rest, ...linkToCopy(attachment, uri), ...(isEncrypted && { e2e: 'done' as const }) };
	});

/** What changes of an attachment once the device has a copy, which may be cleared away again. */
export const linkToCopy = (attachment: Attachment, uri: string | undefined): Partial<Attachment> => ({
	title_link: uri,
	...(isSentFile(attachment) && { original_link: linkOfMedia(attachment) })
});

/**
 * Where the medium of an attachment lies, as far as the workspace says. Of a picture that somebody has sent, `image_url` may
 * be a small copy.
 */
export function linkOfMedia(attachment: Attachment): string {
	const { title_link = '', original_link, image_url, video_url, audio_url } = attachment;
	const whole = title_link.startsWith('file:') ? original_link : title_link;
	return (isSentFile(attachment) && whole) || image_url || video_url || audio_url || title_link;
}

/** Where to show it from: the copy on the device, as long as there is one. */
export const sourceOfMedia = (attachment: Attachment): string =>
	attachment.title_link?.startsWith('file:') ? attachment.title_link : linkOfMedia(attachment);

/** The same, for a copy that may have been cleared away since. What is encrypted can't be shown without one. */
export async function findMedia(attachment: Attachment): Promise<string> {
	const source = sourceOfMedia(attachment);
	const isKept = !source.startsWith('file:') || !!attachment.encryption || (await getFileInfo(source)).exists;
	return isKept ? source : linkOfMedia(attachment);
}

const isSentFile = ({ type }: Attachment) => type === 'file';

/** Whether the attachment shows the file of this address. Either of the two may be percent-encoded. */
export function matchDownloadUrl(attachment: Attachment, url: string): boolean {
	const { image_url, audio_url, video_url } = attachment;
	const decodedUrl = decodeOrNothing(url) ?? url;
	return [isSentFile(attachment) && linkOfMedia(attachment), image_url, audio_url, video_url].some(address => {
		if (!address) return false;
		const [, rest] = decodedUrl.split(decodeOrNothing(address) ?? address);
		// Only the login may follow: "?id=10" is another picture than "?id=1".
		return rest !== undefined && /^($|[?&#])/.test(rest);
	});
}
