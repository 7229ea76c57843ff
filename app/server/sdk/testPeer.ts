import type { AddressInfo } from 'node:net';
import type { WebSocket as PeerConnection } from 'ws';
import { WebSocketServer } from '../../../workspace/server/webSocketServer';
import type { Frame } from './frames';

/** A realtime server for tests, which does just what a test tells it to, faults included. */
export interface TestPeer {
	readonly host: string;
	readonly received: Frame[];
	readonly connections: PeerConnection[];
	/** Sends to the newest connection; a text goes as it stands. */
	send(frame: Frame | string): void;
	close(): void;
}

type Answer = (frame: Frame) => Frame | string | undefined;

/** What `answer` leaves open is answered as any server does. */
export async function startPeer(answer: Answer = () => undefined, port = 0): Promise<TestPeer> {
	const server = new WebSocketServer({ port, host: '127.0.0.1' });
	await new Promise(resolve => server.once('listening', resolve));
	const received: Frame[] = [];
	const connections: PeerConnection[] = [];
	const send = (frame: Frame | string, connection = connections.at(-1)) =>
		connection?.send(typeof frame === 'string' ? frame : JSON.stringify(frame));
	server.on('connection', connection => {
		connections.push(connection);
		connection.on('message', data => {
			const frame = JSON.parse(String(data)) as Frame;
			received.push(frame);
			const reply = answer(frame) ?? usualAnswer(frame);
			if (reply) send(reply, connection);
		});
	});
	return {
		host: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
		received,
		connections,
		send,
		close: () => {
			for (const connection of connections) connection.terminate();
			server.close();
		}
	};
}

/** An answer that keeps the peer silent. */
export const SILENCE = '';

function usualAnswer({ msg, id, method }: Frame): Frame | undefined {
	if (msg === 'connect') return { msg: 'connected', session: 'a-session' };
	if (msg === 'ping') return { msg: 'pong' };
	if (msg === 'sub') return { msg: 'ready', subs: [id ?? ''] };
	if (msg === 'unsub') return { msg: 'nosub', id };
	if (method === 'login') return { msg: 'result', id, result: { id: 'me', token: 'token' } };
	if (msg === 'method') return { msg: 'result', id, result: true };
	return undefined;
}
