/** Writes into the records of messages where the device keeps a file that was downloaded. */
import type { Attachment } from '@/database/models/values';
import { rowsById } from '@/database/rowsById';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { decodeOrNothing } from '@/helpers/fileNames';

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
		const ids = new Set(files.map(({ messageId }) => messageId));
		const found = await Promise.all([
			rowsById(database.get(MESSAGES_TABLE), ids),
			rowsById(database.get(THREADS_TABLE), ids),
			rowsById(database.get(THREAD_MESSAGES_TABLE), ids)
		]);
		return changes => {
			for (const row of found.flatMap(some => [...some.values()])) {
				const own = files.filter(({ messageId }) => messageId === row.id);
				changes.update(row, () => {
					row.attachments = own.reduce(withLocalFile, row.attachments ?? []);
				});
			}
		};
	});

const withLocalFile = (attachments: readonly Attachment[], { url, uri, isEncrypted }: StoredFile): Attachment[] =>
	attachments.map(attachment => {
		if (!matchDownloadUrl(attachment, url) || leadsElsewhere(attachment)) return attachment;
		const { e2e: _, ...rest } = attachment;
		return { ...rest, title_link: uri, ...(isEncrypted && { e2e: 'done' as const }) };
	});

const ADDRESSES = ['image_url', 'audio_url', 'video_url'] as const;

/** Whether the attachment shows the file of this address. Either of the two may be percent-encoded. */
export function matchDownloadUrl(attachment: Attachment, url: string): boolean {
	const decodedUrl = decodeOrNothing(url) ?? url;
	return ADDRESSES.some(name => {
		const address = attachment[name];
		return !!address && decodedUrl.includes(decodeOrNothing(address) ?? address);
	});
}

/** The title of a card links to a page, not to the card's picture. */
const leadsElsewhere = (attachment: Attachment): boolean =>
	!!attachment.title_link &&
	!attachment.title_link.startsWith('file:') &&
	!ADDRESSES.some(name => attachment[name] === attachment.title_link);
