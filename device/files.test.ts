/*
 * Tries the app's downloads and moves on a real HTTP server and real files in the cache directory.
 * Both come from Node's own modules, reached through `__node.require`, while the code under test
 * runs on the phone's globals.
 */
import '@/platform/abortSignals';
import { cacheDirectory, getFileInfo, moveFile } from '@/platform/files/files';
import { downloadFile } from '@/platform/files/transfer';

declare const __node: { readonly require: NodeJS.Require };

test('a download that is cancelled while data comes in ends at once, and leaves nothing behind', async () => {
	const { createServer }: typeof import('node:http') = __node.require('node:http');
	// The reply is begun but never ended, so the download can't finish by itself before it is
	// cancelled.
	const server = createServer((_request, reply) => void reply.writeHead(200).write('The beginning'));
	await new Promise<void>(resolve => void server.listen(0, resolve));
	const { port } = server.address() as { port: number };
	const calling = new AbortController();
	const arrived = new Promise(resolve => void server.on('request', resolve));
	const to = `${cacheDirectory}film.mp4`;
	const download = downloadFile({ url: `http://localhost:${port}/film.mp4`, headers: {}, to, signal: calling.signal });
	await arrived;
	// The request has arrived, but the first piece of the reply still needs a moment to reach the
	// app.
	await new Promise(resolve => setTimeout(resolve, 50));
	calling.abort();
	await expect(download).rejects.toThrow('aborted');
	expect([(await getFileInfo(to)).exists, (await getFileInfo(`${to}.part`)).exists]).toEqual([false, false]);
	// The reply is still open on this side, and `close` alone would wait for its connection.
	server.closeAllConnections();
	server.close();
});

test('a file that has been moved to its place already outlasts a second move', async () => {
	const place = `${cacheDirectory}memo.m4a`;
	const { writeFileSync }: typeof import('node:fs') = __node.require('node:fs');
	const { fileURLToPath }: typeof import('node:url') = __node.require('node:url');
	writeFileSync(fileURLToPath(place), 'words');
	// No recording is written here, so the move has no source and must reject without touching the
	// 5 bytes of "words" at the target.
	await expect(moveFile(`${cacheDirectory}recording.m4a`, place)).rejects.toThrow();
	expect(await getFileInfo(place)).toMatchObject({ exists: true, size: 5 });
});
