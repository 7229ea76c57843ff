import { createReadStream, existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { pipeline } from 'node:stream';
import { promisify } from 'node:util';
import { createGzip, gzip } from 'node:zlib';
import { webFolder } from './project';

const types: Record<string, string> = {
	'.css': 'text/css; charset=utf-8',
	'.html': 'text/html; charset=utf-8',
	'.ico': 'image/x-icon',
	'.js': 'text/javascript; charset=utf-8',
	'.json': 'application/json; charset=utf-8',
	'.png': 'image/png',
	'.svg': 'image/svg+xml',
	'.ttf': 'font/ttf',
	'.wasm': 'application/wasm',
	'.woff2': 'font/woff2'
};
const compressible = new Set(['.css', '.html', '.js', '.json', '.svg', '.ttf', '.wasm']);

const packedFiles = new Map<string, Promise<Buffer>>();

/** Each file is packed once: browser tests ask for the same megabytes hundreds of times. */
function pack(file: string): Promise<Buffer> {
	const known = packedFiles.get(file);
	if (known) return known;
	const packing = readFile(file).then(promisify(gzip));
	packedFiles.set(file, packing);
	packing.catch(() => packedFiles.delete(file));
	return packing;
}

/** Serves the built client. Port 0 takes any free port. */
export async function serveWeb(port: number, folder = webFolder): Promise<{ url: string; close(): Promise<void> }> {
	const server = createServer((request, response) => {
		const path = requestedPath(request.url ?? '/');
		const file = path && join(folder, path);
		const found = file && existsSync(file) && statSync(file).isFile() ? file : null;
		// An address inside the client is the client's own business; a missing file is missing.
		const served = found ?? (path && !extname(path) ? join(folder, 'index.html') : null);
		if (!served) {
			response.writeHead(404).end();
			return;
		}
		const extension = extname(served);
		// Names under this folder change with their content.
		const isLasting = !!path?.startsWith('/_expo/static/');
		const packed = compressible.has(extension) && /\bgzip\b/.test(String(request.headers['accept-encoding']));
		response.writeHead(200, {
			'Content-Type': types[extension] ?? 'application/octet-stream',
			'Cache-Control': isLasting ? 'public, max-age=31536000, immutable' : 'no-cache',
			...(packed && { 'Content-Encoding': 'gzip', Vary: 'Accept-Encoding' })
		});
		// Nobody has to hear of a browser that hangs up, but the file has to be closed.
		if (packed && isLasting)
			pack(served).then(
				data => response.end(data),
				() => response.destroy()
			);
		else pipeline([createReadStream(served), ...(packed ? [createGzip()] : []), response], () => {});
	});
	await listen(server, port);
	return {
		url: `http://localhost:${(server.address() as AddressInfo).port}`,
		close: () =>
			new Promise(closed => {
				server.close(() => closed());
				server.closeAllConnections();
			})
	};
}

function requestedPath(url: string): string | null {
	try {
		const path = normalize(decodeURIComponent(new URL(url, 'http://localhost').pathname));
		return path.includes('\0') || path.includes('..') ? null : path;
	} catch {
		return null;
	}
}

function listen(server: Server, port: number): Promise<void> {
	return new Promise((ready, fail) => {
		server.once('error', fail);
		server.listen(port, ready);
	});
}
