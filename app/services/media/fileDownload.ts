/** Documents: files that the app itself can't show. */
import type { Attachment } from '@/database/models/values';
import { decodePercentEncodedFilename, getFilenameFromUri, sanitizeFileName } from '@/helpers/fileNames';
import i18n from '@/i18n';
import { encodeAddress } from '@/lib/addresses';
import log from '@/lib/log';
import { showToast } from '@/lib/toast';
import { deleteFile } from '@/platform/files/files';
import { openFile } from '@/platform/files/openFile';
import { downloadFile } from '@/platform/files/transfer';
import { requestHeaders } from '@/server/sdk/settings';
import { decrypt } from './downloads';
import { folderForOpening } from './mediaCache';

type NamedFile = Pick<Attachment, 'title'>;

/** Resolves with the local file's address. */
export async function fileDownload(url: string, attachment?: NamedFile, fileName?: string): Promise<string> {
	const name = fileName ?? attachment?.title ?? getFilenameFromUri(url) ?? 'file';
	const to = `${folderForOpening(url)}${sanitizeFileName(name)}`;
	await downloadFile({ url: encodeAddress(url), headers: requestHeaders(url), to });
	return to;
}

const underWay = new Set<string>();

/** Who presses again while the file is still on its way asks for nothing more. */
export async function onceAtATime(url: string, work: () => Promise<void>): Promise<void> {
	if (underWay.has(url)) return;
	underWay.add(url);
	try {
		await work();
	} finally {
		underWay.delete(url);
	}
}

/** Hands a document to whatever the device shows such files with. A failure is told to the user. */
export const fileDownloadAndPreview = (url: string, attachment: Attachment, messageId: string): Promise<void> =>
	onceAtATime(url, () => preview(url, attachment, messageId));

async function preview(url: string, attachment: Attachment, messageId: string): Promise<void> {
	const { title, encryption, hashes } = attachment;
	try {
		const isLocal = url.startsWith('file://');
		const uri = isLocal ? url : await fileDownload(url, attachment);
		if (encryption && !isLocal) await decrypt({ messageId, uri, encryption, checksum: hashes?.sha256 });
		const isCopied = await openFile(uri, decodePercentEncodedFilename(title ?? getFilenameFromUri(url) ?? 'file'));
		if (isCopied && !isLocal) await deleteFile(uri);
	} catch (error) {
		log(error);
		showToast(i18n.t('Error_Download_file'));
	}
}
