/*
 * Runs the browser's file store against an IndexedDB in memory, and the transfers against a real
 * HTTP server on this machine. The server's answer depends on the path: "/missing" gives 404,
 * "/slow" stays silent, and others give 200. It keeps the last body it read in `received`, which
 * the upload test inspects.
 */
import 'fake-indexeddb/auto';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { documentDirectory, getFileInfo } from './files';
import { addFile, copyFile, deleteFile, keepFile, moveFile, readFile } from './files.web';
import { downloadFile, uploadFile } from './transfer';

const text = async (uri: string) => (await readFile(uri))?.text();

describe('files', () => {
	it('are stored, copied, moved and deleted with their folder', async () => {
		const chosen = addFile(new Blob(['hello']), 'a b.txt');
		expect(chosen).toMatch(/a%20b\.txt$/);
		const folder = `${documentDirectory}room`;
		// Moves the chosen file from the page's memory into the store. Without this, copyFile
		// would only add another reference in memory, and the store would go untested.
		await keepFile(chosen);
		await copyFile(chosen, `${folder}/1.txt`);
		await moveFile(`${folder}/1.txt`, `${folder}/deep/2.txt`);
		expect(await getFileInfo(`${folder}/1.txt`)).toMatchObject({ exists: false, size: 0 });
		expect(await getFileInfo(`${folder}/deep/2.txt`)).toMatchObject({ exists: true, size: 5 });
		expect(await text(`${folder}/deep/2.txt`)).toBe('hello');

		// "room2" begins like "room", but deleting a folder matches "room/", so this file has to
		// survive.
		await copyFile(chosen, `${documentDirectory}room2/3.txt`);
		await deleteFile(folder);
		expect(await text(`${folder}/deep/2.txt`)).toBeUndefined();
		expect(await text(`${documentDirectory}room2/3.txt`)).toBe('hello');
	});
});

describe('transfers', () => {
	let server: Server;
	let address: string;
	let received = '';

	beforeAll(async () => {
		server = createServer(async (request, response) => {
			// The request is left open without an answer, so only the client can end it.
			if (request.url === '/slow') return;
			const parts: Buffer[] = [];
			for await (const part of request) parts.push(part as Buffer);
			received = Buffer.concat(parts).toString();
			response.statusCode = request.url === '/missing' ? 404 : 200;
			response.end('bytes');
		});
		await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
		address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
	});

	afterAll(() => {
		// Requests to "/slow" may still be open, and close() alone would wait for them.
		server.closeAllConnections();
		server.close();
	});

	it('sends a form with the file and its fields, and gives the answer, a refusal too', async () => {
		const uri = addFile(new Blob(['content']));
		const file = { uri, name: 'note.txt', type: 'text/plain', field: 'file' };
		const seen: number[] = [];
		const reply = await uploadFile({
			url: `${address}/missing`,
			headers: { 'Content-Type': 'multipart/form-data' },
			file,
			fields: { msg: 'see' },
			onProgress: (sent, total) => seen.push(sent / total)
		});
		expect(reply).toEqual({ status: 404, body: 'bytes' });
		expect(received).toMatch(
			/name="msg"\r\n\r\nsee[\s\S]*name="file"; filename="note\.txt"[\s\S]*text\/plain[\s\S]*content/
		);
		expect(seen.at(-1)).toBe(1);
	});

	it('keeps a download only when it is complete', async () => {
		const to = `${documentDirectory}download`;
		// The same 404 that an upload hands back as a reply makes a download reject.
		await expect(downloadFile({ url: `${address}/missing`, to })).rejects.toThrow('404');
		expect((await getFileInfo(to)).exists).toBe(false);

		const controller = new AbortController();
		const slow = downloadFile({ url: `${address}/slow`, to, signal: controller.signal });
		controller.abort();
		await expect(slow).rejects.toMatchObject({ name: 'AbortError' });

		// The same place works after two failed attempts.
		await downloadFile({ url: address, to });
		expect(await text(to)).toBe('bytes');
	});

	it('give up on a connection that has gone silent', async () => {
		const uri = addFile(new Blob(['content']));
		// What stays real here lets Node's network code go on while the clock stands still.
		jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
		const download = downloadFile({ url: `${address}/slow`, to: `${documentDirectory}never` });
		const upload = uploadFile({ url: `${address}/slow`, file: { uri, name: 'a', type: 'text/plain', field: 'file' } });
		// Listens before the clock jumps, so that neither rejection goes unhandled.
		const ends = Promise.allSettled([download, upload]);
		// Gives both transfers a turn of the event loop to get going before 200 seconds pass at
		// once.
		await new Promise(setImmediate);
		jest.advanceTimersByTime(200_000);
		jest.useRealTimers();
		// Silence ends in a TypeError, unlike the AbortError of a transfer that the caller calls
		// off.
		expect(await ends).toMatchObject([{ reason: { name: 'TypeError' } }, { reason: { name: 'TypeError' } }]);
	});
});
