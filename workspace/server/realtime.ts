/** The realtime side: DDP over a WebSocket, with methods, subscriptions and the events of the streams. */
import type { IncomingMessage } from 'node:http';
import { clearInterval, setInterval } from 'node:timers';
import type { WebSocket } from 'ws';
import type { Records } from '../records/records';
import { Connection } from './connection';
import { isRecord } from './given';
import { methodError, runMethod } from './methods';
import { Refusal } from './refusal';
import type { Router } from './router';
import type { Traffic } from './traffic';

const DDP_VERSION = '1';

interface RealtimeParts {
	records: Records;
	router: Router;
	traffic: Traffic;
	report: (line: string) => void;
	/** Milliseconds between two pings; a client silent for two of them is hung up on. */
	heartbeat: number;
}

type Frame = Record<string, unknown>;

export function serveConnection(parts: RealtimeParts, socket: WebSocket, request: IncomingMessage): void {
	const { records, report } = parts;
	const connection = new Connection(
		request.headers,
		text => socket.send(text),
		() => socket.close()
	);
	// Until the handshake succeeds, each readable frame goes to shakeHands and nothing else is
	// answered.
	let isConnected = false;
	const heartbeat = beat(parts.heartbeat, connection, socket);

	// Frames are not queued: while one waits for its method, the next can already be handled, so
	// results may leave in another order than the calls came. The client matches them by id.
	socket.on('message', async data => {
		// Any message counts as a sign of life, even one that can't be parsed.
		heartbeat.heard();
		const frame = parseFrame(String(data));
		if (!frame) return connection.send({ msg: 'error', reason: 'Parse error' });
		if (!isConnected) {
			isConnected = shakeHands(connection, frame);
			// Joins the shared set only now, so the streams don't find a client that has not
			// finished its handshake.
			if (isConnected) records.streams.connections.add(connection);
			return;
		}
		// Nobody awaits this listener, so an error that escaped it would become an unhandled
		// rejection.
		try {
			await answerFrame(parts, connection, socket, frame);
		} catch (error) {
			report(`Realtime frame "${String(frame.msg)}" failed: ${String(error)}`);
		}
	});
	socket.on('close', () => {
		heartbeat.stop();
		// Removed before the presence is refreshed, so that the closed connection is no longer in
		// the set by then.
		records.streams.connections.delete(connection);
		if (connection.person) records.presence.refresh(connection.person);
	});
	// An error event without a listener would be thrown. Terminating leads to the close event,
	// where the cleaning up is done.
	socket.on('error', () => socket.terminate());
}

function shakeHands(connection: Connection, frame: Frame): boolean {
	// A wrong first frame leaves the socket open and the client may still connect; a wrong version
	// closes it, after the version spoken here has been named.
	if (frame.msg !== 'connect') {
		connection.send({ msg: 'error', reason: 'Must connect first', offendingMessage: { msg: frame.msg } });
		return false;
	}
	if (frame.version !== DDP_VERSION) {
		connection.send({ msg: 'failed', version: DDP_VERSION });
		connection.close();
		return false;
	}
	connection.send({ msg: 'connected', session: crypto.randomUUID() });
	return true;
}

function answerFrame(parts: RealtimeParts, connection: Connection, socket: WebSocket, frame: Frame) {
	const { msg, id } = frame;
	// Handled before the check of the id, because a ping may come without one; if it has one, the
	// pong repeats it.
	if (msg === 'ping') return connection.send(id === undefined ? { msg: 'pong' } : { msg: 'pong', id });
	// Needs no answer: the message listener has already reset the count of silent beats.
	if (msg === 'pong') return undefined;
	if (typeof id !== 'string')
		return connection.send({ msg: 'error', reason: 'Malformed message', offendingMessage: { msg } });
	if (msg === 'method') return answerMethod(parts, connection, socket, id, frame);
	// As strict servers do: an id in use is passed over without a word.
	if (msg === 'sub' && connection.subscriptions.has(id)) return undefined;
	if (msg === 'sub') return answerSubscription(parts, connection, id, frame);
	if (msg === 'unsub') {
		// An id that isn't in use is answered with nosub just the same.
		connection.subscriptions.delete(id);
		return connection.send({ msg: 'nosub', id });
	}
	return connection.send({ msg: 'error', reason: 'Bad request', offendingMessage: { msg } });
}

async function answerMethod(parts: RealtimeParts, connection: Connection, socket: WebSocket, id: string, frame: Frame) {
	const { records, router, traffic, report } = parts;
	const name = String(frame.method);
	const parameters = Array.isArray(frame.params) ? frame.params : [];
	try {
		const caller = callerOn(connection);
		const disturbance = await traffic.arrived({ kind: 'method', name, given: parameters, ...caller });
		if (!Object.hasOwn(router.methods, name)) report(`Unknown method: ${name}`);
		// Read after the wait for traffic, so a login that finished on this connection in the
		// meantime counts for the method.
		const { person, session } = connection;
		const result = await runMethod(router.methods, name, { records, person, session, parameters, connection });
		// The method has run and its effects stay; the client loses the connection without a
		// result or an "updated".
		if (disturbance !== 'none') return socket.terminate();
		await traffic.answered(name);
		connection.send({ msg: 'result', id, result });
	} catch (error) {
		// A refusal is an ordinary answer and goes only to the client; other errors are reported
		// as well.
		if (!(error instanceof Refusal)) report(`Method ${name} failed: ${String(error)}`);
		connection.send({ msg: 'result', id, error: methodError(error) });
	}
	// Follows a result and an error alike. It tells a DDP client that the method's writes have
	// been sent, and some clients hold a call open until it comes.
	connection.send({ msg: 'updated', methods: [id] });
}

async function answerSubscription(
	{ records, router, traffic, report }: RealtimeParts,
	connection: Connection,
	id: string,
	frame: Frame
) {
	const stream = String(frame.name);
	// The first parameter is the event key, the rest goes to the rule's subscribed hook. A first
	// one that isn't text gives an empty key, which the rule then judges like any other.
	const [first, ...further] = Array.isArray(frame.params) ? frame.params : [];
	const key = typeof first === 'string' ? first : '';
	try {
		await traffic.arrived({ kind: 'subscription', name: stream, given: frame.params, ...callerOn(connection) });
		const rule = Object.hasOwn(router.streams, stream) ? router.streams[stream] : undefined;
		if (!rule) {
			report(`Unknown stream: ${stream}`);
			throw new Refusal('404', `Subscription '${stream}' not found`);
		}
		if (!rule.allows(key, connection.person, records)) throw new Refusal('not-allowed', 'Not allowed');
		// Stored and confirmed before the hook runs, so events that the hook sends find the
		// subscription in place and reach the client after "ready".
		connection.subscriptions.set(id, { stream, key });
		connection.send({ msg: 'ready', subs: [id] });
		rule.subscribed?.(connection, further, records);
	} catch (error) {
		// DDP has one message for a refused and an ended subscription; the error in it marks the
		// refusal.
		connection.send({ msg: 'nosub', id, error: methodError(error) });
	}
}

const callerOn = ({ headers, person }: Connection) => ({ headers, caller: person?._id });

function parseFrame(text: string): Frame | null {
	try {
		const frame: unknown = JSON.parse(text);
		// A list, a number or null is valid JSON but no frame, and gets the same null as broken
		// text.
		return isRecord(frame) ? frame : null;
	} catch {
		return null;
	}
}

function beat(every: number, connection: Connection, socket: WebSocket) {
	let silentBeats = 0;
	const timer = setInterval(() => {
		// With a beat of 10 seconds, a silent client is pinged after 10 and 20 seconds and cut off
		// at 30. Terminate doesn't wait for a closing handshake, which a dead peer would never
		// answer.
		if (silentBeats >= 2) return socket.terminate();
		silentBeats++;
		connection.send({ msg: 'ping' });
	}, every);
	return {
		heard: () => {
			silentBeats = 0;
		},
		// Must be called when the socket closes, or the timer would go on and hold on to the
		// connection.
		stop: () => clearInterval(timer)
	};
}
