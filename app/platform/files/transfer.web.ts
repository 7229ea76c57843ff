import { readFile, writeFile } from './files.web';
import type { Download, Upload, UploadReply } from './fileTypes';

/** A page may show what lies on a foreign server, but the browser lets it read nothing there. */
export const readsEveryServer: boolean = false;

export async function downloadFile({ url, headers, to, onProgress, signal }: Download): Promise<void> {
	const request = new XMLHttpRequest();
	request.open('GET', url);
	// The browser then keeps a large file on the disk, not in the page's memory.
	request.responseType = 'blob';
	setHeaders(request, headers);
	request.onprogress = ({ loaded, total }) => onProgress?.(loaded, total);
	await send(request, null, signal);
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
	request.upload.onprogress = ({ loaded, total }) => onProgress?.(loaded, total);
	await send(request, form, signal);
	return { status: request.status, body: request.responseText };
}

/** The browser names the form's type itself, with its boundary, and sets some headers that no page may. */
function setHeaders(request: XMLHttpRequest, headers: Readonly<Record<string, string>> = {}): void {
	for (const [name, value] of Object.entries(headers)) {
		if (!/^(content-type|user-agent)$/i.test(name)) request.setRequestHeader(name, value);
	}
}

function send(request: XMLHttpRequest, body: FormData | null, signal?: AbortSignal): Promise<void> {
	return new Promise((resolve, reject) => {
		const abort = () => request.abort();
		const finish = (settle: () => void) => () => {
			signal?.removeEventListener('abort', abort);
			settle();
		};
		request.onload = finish(resolve);
		request.onerror = finish(() => reject(new TypeError('Network request failed')));
		request.onabort = finish(() => reject(new DOMException('The transfer was called off', 'AbortError')));
		if (signal?.aborted) {
			reject(new DOMException('The transfer was called off', 'AbortError'));
			return;
		}
		signal?.addEventListener('abort', abort);
		request.send(body);
	});
}
