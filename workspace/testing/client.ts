/** The least that a test needs to talk to a workspace: REST calls and a realtime connection. */
import { isRecord } from '../server/given';
import type { Workspace } from '../startWorkspace';

type Fields = Record<string, unknown>;

export interface Reply {
	status: number;
	body: Fields;
}

export type Ask = (verb: string, path: string, body?: Fields, headers?: Record<string, string>) => Promise<Reply>;

export interface SignedIn {
	ask: Ask;
	userId: string;
	token: string;
}

/**
 * Makes a function that sends the login headers with every call. A path with a leading slash
 * starts at the root of the workspace, any other below `/api/v1/`.
 */
export function asker({ url }: Workspace, login: Record<string, string> = {}): Ask {
	return async (verb, path, body, headers = {}) => {
		const response = await fetch(path.startsWith('/') ? url + path : `${url}/api/v1/${path}`, {
			method: verb,
			headers: { ...(body && { 'Content-Type': 'application/json' }), ...login, ...headers },
			body: body && JSON.stringify(body)
		});
		// Refusals come back as ordinary replies; the promise rejects only if the connection
		// breaks or the body isn't JSON.
		return { status: response.status, body: (await response.json()) as Fields };
	};
}

export async function signInAs(workspace: Workspace, user: string, password = `${user}-demo`): Promise<SignedIn> {
	const { body } = await asker(workspace)('POST', 'login', { user, password });
	const { userId, authToken } = body.data as { userId: string; authToken: string };
	return {
		userId,
		token: authToken,
		ask: asker(workspace, { 'X-User-Id': userId, 'X-Auth-Token': authToken })
	};
}

/**
 * Resolves once the handshake is done and, given a token, the login has been answered.
 */
export async function openRealtime(workspace: Workspace, token?: string) {
	const socket = new WebSocket(`${workspace.url.replace('http', 'ws')}/websocket`);
	const frames: Fields[] = [];
	// One entry for each `frame` call that hasn't found its match yet; every message that arrives
	// runs them all.
	const waiting = new Set<() => void>();
	const closed = new Promise<void>(resolve => {
		socket.onclose = () => resolve();
	});
	socket.onmessage = ({ data }) => {
		frames.push(JSON.parse(String(data)));
		for (const look of waiting) look();
	};
	await new Promise<void>((resolve, reject) => {
		socket.onopen = () => resolve();
		socket.onerror = () => reject(new Error('The realtime connection was refused'));
	});

	/** The first frame, seen or yet to come, that holds all these fields. */
	const frame = (wanted: Fields) =>
		new Promise<Fields>(resolve => {
			const look = () => {
				// Frames are kept for good and searched from the oldest, so asking twice for `{
				// msg: 'pong' }` gives the same frame twice, not the next one.
				const found = frames.find(one => holds(one, wanted));
				if (!found) return;
				waiting.delete(look);
				resolve(found);
			};
			waiting.add(look);
			// Looks at once, since the frame may have come already and no further message might
			// follow.
			look();
		});
	// Calls and subscriptions share this count: `call-1` may be followed by `sub-2`.
	let sent = 0;
	const send = (fields: Fields) => socket.send(JSON.stringify(fields));
	const call = (method: string, ...params: unknown[]) => {
		const id = `call-${++sent}`;
		send({ msg: 'method', id, method, params });
		return frame({ msg: 'result', id });
	};
	const subscribe = (name: string, key: string, further: unknown = { useCollection: false, args: [] }) => {
		const id = `sub-${++sent}`;
		send({ msg: 'sub', id, name, params: [key, further] });
		// A refusal arrives as `nosub`, so waiting for `ready` alone would hang.
		return Promise.race([frame({ msg: 'ready', subs: [id] }), frame({ msg: 'nosub', id })]);
	};

	send({ msg: 'connect', version: '1', support: ['1'] });
	await frame({ msg: 'connected' });
	if (token) await call('login', { resume: token });
	return { frame, frames, send, call, subscribe, closed, close: () => socket.close() };
}

/**
 * Whether `actual` has at least what is wanted. Extra fields don't matter, and arrays are compared
 * place by place, so `['sub-1', 'sub-2']` holds `['sub-1']` but not `['sub-2']`.
 */
function holds(actual: unknown, wanted: unknown): boolean {
	if (!isRecord(wanted) && !Array.isArray(wanted)) return actual === wanted;
	if (typeof actual !== 'object' || actual === null) return false;
	return Object.entries(wanted).every(([key, value]) => holds((actual as Fields)[key], value));
}
