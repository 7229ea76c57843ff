/** Files on their way between the device and a server. The bytes never pass through the app's own memory. */
import { DownloadTask, File, UploadTask, UploadType } from 'expo-file-system';
import { copyFile, deleteFile, moveFile } from './files';
import type { Download, Upload, UploadReply } from './fileTypes';
import { makePlace, placeNamed } from './makePlace';

/** Whether the content of any server's files can be had, not only of those that let this app in. */
export const readsEveryServer: boolean = true;

/** Whether the platform can show a medium that it may not read. Here there is none. */
export const canShow = async (_url: string, _type: 'image' | 'audio' | 'video'): Promise<boolean> => false;

/** Rejects when the server answers with anything but a success; nothing is left behind then. */
export async function downloadFile({ url, headers, to, onProgress, signal }: Download): Promise<void> {
	const part = `${to}.part`;
	try {
		const task = new DownloadTask(url, makePlace(part), {
			headers: { ...headers },
			signal,
			onProgress: ({ bytesWritten, totalBytes }) => onProgress?.(bytesWritten, Math.max(totalBytes, 0))
		});
		await unlessAborted(task.downloadAsync(), signal);
		await moveFile(part, to);
	} catch (error) {
		await deleteFile(part);
		throw error;
	}
}

/** A download that is cancelled while data comes in may never end by itself. */
async function unlessAborted(work: Promise<unknown>, signal: AbortSignal | undefined): Promise<void> {
	let abort = () => {};
	const aborted = new Promise((_resolve, reject) => {
		abort = () => reject(signal?.reason);
	});
	signal?.addEventListener('abort', abort);
	try {
		await Promise.race([work, aborted]);
	} finally {
		signal?.removeEventListener('abort', abort);
	}
}

/** Resolves with any answer, refusals too. */
export async function uploadFile({ file, ...upload }: Upload): Promise<UploadReply> {
	if (!file.name || new File(file.uri).name === file.name) return send({ file, ...upload });
	const uri = placeNamed(file.name);
	try {
		await copyFile(file.uri, uri);
		return await send({ file: { ...file, uri }, ...upload });
	} finally {
		await deleteFile(new File(uri).parentDirectory.uri);
	}
}

async function send({ url, headers, file, fields, onProgress, signal }: Upload): Promise<UploadReply> {
	const task = new UploadTask(new File(file.uri), url, {
		httpMethod: 'POST',
		uploadType: UploadType.MULTIPART,
		headers: { ...headers },
		fieldName: file.field,
		mimeType: file.type,
		parameters: { ...fields },
		signal,
		onProgress: ({ bytesSent, totalBytes }) => onProgress?.(bytesSent, Math.max(totalBytes, 0))
	});
	const { status, body } = await task.uploadAsync();
	return { status, body };
}
