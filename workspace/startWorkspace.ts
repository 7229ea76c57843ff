/**
 * A small chat server to try the client out with, and one of its own for every test that needs it. It keeps
 * its state in memory; it is no server for production.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { families } from './families/all';
import { DEMO_PEOPLE } from './records/demo';
import type { Message } from './records/messages';
import { post } from './records/posting';
import { createRecords, furnish, type Records, type RecordsOptions } from './records/records';
import { named } from './records/seeding';
import { forceSignOut } from './records/signOut';
import { answerRequest } from './server/http';
import { methodsOverRest } from './server/methods';
import { serveConnection } from './server/realtime';
import { Router } from './server/router';
import { type RateLimit, Traffic } from './server/traffic';
import { WebSocketServer } from './server/webSocketServer';

export interface WorkspaceOptions extends RecordsOptions {
	/** Any free port unless given. */
	port?: number;
	/** The interface to listen on; only this machine can connect unless one is given. */
	host?: string;
	/** Milliseconds that every answer takes longer. */
	latency?: number;
	/** How often a call may be made, by its name. */
	rateLimits?: Readonly<Record<string, RateLimit>>;
	/** False refuses realtime connections, as a proxy without WebSocket support does. */
	realtime?: boolean;
	/** Milliseconds between two pings of a realtime connection. */
	heartbeat?: number;
	/** "name:password" that every request and connection has to bring, as behind a proxy with HTTP Basic. */
	door?: string;
}

export interface Workspace {
	url: string;
	port: number;
	/** All that the workspace knows, to look into and to change; changes reach the clients as events. */
	records: Records;
	/** The calls so far, and the ways to disturb the next ones. */
	traffic: Traffic;
	/** Writes as this person into a room, given by its name or id, without a client of their own. */
	say(username: string, room: string, text: string, more?: Partial<Message>): Message;
	/** Throws the person out of every device. */
	forceLogout(username: string): void;
	/** Hangs up on everybody and refuses connections until `resume`, which opens the same port again. */
	pause(): Promise<void>;
	resume(): Promise<void>;
	close(): Promise<void>;
}

const CHALLENGE = { 'WWW-Authenticate': 'Basic realm="workspace"' };

export async function startWorkspace(options: WorkspaceOptions = {}): Promise<Workspace> {
	const { host = '127.0.0.1', realtime = true, heartbeat = 20_000, report = console.log } = options;
	const records = createRecords(options);
	const traffic = new Traffic(options.latency, options.rateLimits);
	const { methods } = new Router(families);
	const router = new Router([...families, methodsOverRest(methods, report)]);
	records.streams.setRules(router.streams);

	const mayPass = ({ method, headers }: IncomingMessage) =>
		options.door === undefined ||
		// Browsers ask whether they may send credentials before they do.
		method === 'OPTIONS' ||
		headers.authorization === `Basic ${Buffer.from(options.door).toString('base64')}`;

	const server = createServer((request, response) => {
		if (!mayPass(request)) {
			response.writeHead(401, { ...CHALLENGE, 'Access-Control-Allow-Origin': '*' }).end();
			return;
		}
		void answerRequest({ records, router, traffic, report }, request, response);
	});
	const sockets = new Set<Socket>();
	server.on('connection', (socket: Socket) => {
		sockets.add(socket);
		socket.on('close', () => sockets.delete(socket));
	});

	const webSockets = new WebSocketServer({ noServer: true });
	server.on('upgrade', (request, socket, head) => {
		if (!mayPass(request)) {
			socket.end(
				`HTTP/1.1 401 Unauthorized\r\nWWW-Authenticate: ${CHALLENGE['WWW-Authenticate']}\r\nConnection: close\r\n\r\n`
			);
			return;
		}
		if (!realtime || request.url !== '/websocket') {
			socket.end(`HTTP/1.1 ${realtime ? '404 Not Found' : '400 Bad Request'}\r\nConnection: close\r\n\r\n`);
			return;
		}
		webSockets.handleUpgrade(request, socket, head, webSocket => {
			serveConnection({ records, router, traffic, report, heartbeat }, webSocket, request);
		});
	});

	const listen = (port: number) =>
		new Promise<void>((resolve, reject) => {
			server.once('error', reject);
			server.listen(port, host, () => {
				server.off('error', reject);
				resolve();
			});
		});
	const pause = () =>
		new Promise<void>(resolve => {
			server.close(() => resolve());
			for (const socket of sockets) socket.destroy();
		});

	await listen(options.port ?? 0);
	const { port } = server.address() as AddressInfo;
	const url = `http://localhost:${port}`;
	if (!records.settings.value('Site_Url')) records.settings.change('Site_Url', url);
	furnish(records, options);

	return {
		url,
		port,
		records,
		traffic,
		say: (username, name, text, more) => {
			const room = records.rooms.find(name) ?? records.rooms.named(name);
			if (!room) throw new Error(`There is no room "${name}"`);
			return post(records, room, named(records, username), { ...more, msg: text });
		},
		forceLogout: username => forceSignOut(records, named(records, username)),
		pause,
		resume: () => listen(port),
		close: async () => {
			records.presence.stop();
			records.voiceCalls.stop();
			records.conferences.stop();
			if (server.listening) await pause();
		}
	};
}

/** What somebody needs to know to try the workspace out. */
export function describeDemo({ records, url }: Workspace): string {
	const people = DEMO_PEOPLE.filter(({ username = '', password }) => password && records.people.named(username));
	return [
		'Sign in as      with the password',
		...people.map(({ username = '', password }) => `  ${username.padEnd(14)}${password}`),
		"carol also needs a code; it is printed here when it's asked for.",
		`The e-mails of new people, and of those who have forgotten their password, are at ${url}/mailbox`,
		`Write as a customer at ${url}/customers; nora and tomas answer.`
	].join('\n');
}
