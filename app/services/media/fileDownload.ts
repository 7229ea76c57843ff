/** Documents: files that the app itself can't show. */
import type { Attachment } from '@/database/models/values';
import { getFilenameFromUri, sanitizeFileName, shownFileName } from '@/helpers/fileNames';
import i18n from '@/i18n';
import { encodeAddress } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { deleteFile } from '@/platform/files/files';
import { openFile } from '@/platform/files/openFile';
import { readsEveryServer } from '@/platform/files/transfer';
import { mayOpenWindow, openUrl } from '@/platform/links';
import { isNetworkLost } from '@/platform/lostNetwork';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { decrypt } from './downloads';
import { fetchFile } from './fetchFile';
import { folderForOpening } from './mediaCache';

type NamedFile = Pick<Attachment, 'title'>;

/** Resolves with the local file's address. */
export async function fileDownload(url: string, attachment?: NamedFile, fileName?: string): Promise<string> {
	const name = fileName ?? attachment?.title ?? getFilenameFromUri(url) ?? 'file';
	const to = `${folderForOpening(url)}${sanitizeFileName(name)}`;
	await fetchFile({ url, to }, connectedWorkspace());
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
export const fileDownloadAndPreview = (url: string, attachment: Attachment): Promise<void> =>
	onceAtATime(url, () => preview(url, attachment));

async function preview(url: string, attachment: Attachment): Promise<void> {
	const { title, encryption, hashes } = attachment;
	try {
		const isLocal = url.startsWith('file://');
		const uri = isLocal ? url : await fileDownload(url, attachment);
		if (encryption && !isLocal) await decrypt({ uri, encryption, checksum: hashes?.sha256 });
		const isCopied = await openFile(uri, shownFileName(title ?? getFilenameFromUri(url) ?? 'file'));
		if (isCopied && !isLocal) await deleteFile(uri);
	} catch (error) {
		if (!encryption && (await openElsewhere(url, error))) return;
		log(error);
		showToast(i18n.t('Error_Download_file'));
	}
}

/** A server may let everybody open its files and no page read them. Without a connection that isn't the reason. */
export async function openElsewhere(url: string, error: unknown): Promise<boolean> {
	if (readsEveryServer || !isNetworkLost(error) || !isLoginReady() || !mayOpenWindow()) return false;
	await openUrl(encodeAddress(url));
	return true;
}
