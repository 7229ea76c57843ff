import { readFile, writeFile } from './files.web';
import type { Download, Transfer, Upload, UploadReply } from './fileTypes';

/**
 * After so many milliseconds without a sign of life a connection counts as lost: a network that fails needn't say so. Once
 * a server has all of a large file, it may take its time over it.
 */
const SILENCE_LIMIT = 60_000;
const ANSWER_LIMIT = 180_000;
const LARGE = 10_000_000;

/** A page may show what lies on a foreign server, but the browser lets it read nothing there. */
export const readsEveryServer: boolean = false;

/** The page's own elements load what no script may read. They only look at the beginning of a sound or video. */
export function canShow(url: string, type: 'image' | 'audio' | 'video'): Promise<boolean> {
	return new Promise(resolve => {
		const element = type === 'image' ? new Image() : document.createElement(type);
		const end = (isShown: boolean) => {
			clearTimeout(timer);
			// Nothing more is loaded.
			element.removeAttribute('src');
			resolve(isShown);
		};
		const timer = setTimeout(end, SILENCE_LIMIT, false);
		element.onerror = () => end(false);
		element.onload = () => end(true);
		element.onloadedmetadata = () => end(true);
		if (element instanceof HTMLMediaElement) element.preload = 'metadata';
		element.src = url;
	});
}

export async function downloadFile({ url, headers, to, onProgress, signal }: Download): Promise<void> {
	const request = new XMLHttpRequest();
	request.open('GET', url);
	// The browser then keeps a large file on the disk, not in the page's memory.
	request.responseType = 'blob';
	setHeaders(request, headers);
	await send(request, { signal, onProgress });
	if (request.status < 200 || request.status > 299) throw new Error(`Error: ${request.status}`);
	await writeFile(to, request.response as Blob);
}

export async function uploadFile({ url, headers, file, fields, onProgress, signal }: Upload): Promise<UploadReply> {
	const content = await readFile(file.uri);
	if (!content) throw new Error('There is no such file');
	const form = new FormData();
	for (const [name, value] of Object.entries(fields ?? {})) form.append(name, value);
	form.append(file.field, new File([content], file.name, { type: file.type }));

	const request = new XMLHttpRequest();
	request.open('POST', url);
	setHeaders(request, headers);
	await send(request, { body: form, signal, onProgress });
	return { status: request.status, body: request.responseText };
}

/** The browser names the form's type itself, with its boundary, and sets some headers that no page may. */
function setHeaders(request: XMLHttpRequest, headers: Readonly<Record<string, string>> = {}): void {
	for (const [name, value] of Object.entries(headers)) {
		if (!/^(content-type|user-agent)$/i.test(name)) request.setRequestHeader(name, value);
	}
}

interface Sending extends Transfer {
	readonly body?: FormData;
}

function send(request: XMLHttpRequest, { body, signal, onProgress }: Sending): Promise<void> {
	return new Promise((resolve, reject) => {
		let timer: ReturnType<typeof setTimeout>;
		const abort = () => request.abort();
		const finish = (settle: () => void) => () => {
			clearTimeout(timer);
			signal?.removeEventListener('abort', abort);
			settle();
		};
		const fail = finish(() => reject(new TypeError('Network request failed')));
		const allowSilence = (limit: number) => {
			clearTimeout(timer);
			timer = setTimeout(() => {
				fail();
				abort();
			}, limit);
		};
		const moving = body ? request.upload : request;
		moving.onprogress = ({ loaded, total }) => {
			allowSilence(SILENCE_LIMIT);
			onProgress?.(loaded, total);
		};
		if (body) request.upload.onload = ({ total }) => allowSilence(total > LARGE ? ANSWER_LIMIT : SILENCE_LIMIT);
		request.onload = finish(resolve);
		request.onerror = fail;
		request.onabort = finish(() => reject(new DOMException('The transfer was called off', 'AbortError')));
		if (signal?.aborted) {
			reject(new DOMException('The transfer was called off', 'AbortError'));
			return;
		}
		signal?.addEventListener('abort', abort);
		allowSilence(SILENCE_LIMIT);
		request.send(body);
	});
}
