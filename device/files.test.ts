import '@/platform/abortSignals';
import { cacheDirectory, getFileInfo } from '@/platform/files/files';
import { downloadFile } from '@/platform/files/transfer';

declare const __node: { readonly require: NodeJS.Require };

test('a download that is cancelled while data comes in ends at once, and leaves nothing behind', async () => {
	const { createServer }: typeof import('node:http') = __node.require('node:http');
	const server = createServer((_request, reply) => void reply.writeHead(200).write('The beginning'));
	await new Promise<void>(resolve => void server.listen(0, resolve));
	const { port } = server.address() as { port: number };
	const calling = new AbortController();
	const arrived = new Promise(resolve => void server.on('request', resolve));
	const to = `${cacheDirectory}film.mp4`;
	const download = downloadFile({ url: `http://localhost:${port}/film.mp4`, headers: {}, to, signal: calling.signal });
	await arrived;
	await new Promise(resolve => setTimeout(resolve, 50));
	calling.abort();
	await expect(download).rejects.toThrow('aborted');
	expect([(await getFileInfo(to)).exists, (await getFileInfo(`${to}.part`)).exists]).toEqual([false, false]);
	server.closeAllConnections();
	server.close();
});
