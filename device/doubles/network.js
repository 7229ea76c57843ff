/** HTTP and WebSockets as the Kotlin modules of Expo and React Native speak them, over Node's. */
const { require: node, fetch, AbortController } = global.__node;

class NativeResponse extends global.expo.SharedObject {
	state = 'initialized';
	chunks = [];
	waiting = [];

	to(state) {
		this.state = state;
		this.waiting = this.waiting.filter(listener => !listener(state));
	}

	/**
	 * Resolves with whichever of the states comes first, at once if the response is already in one
	 * of them. It never rejects, so a caller that cares about failure has to name 'failed' and
	 * throw by itself, as `start` does.
	 */
	until(...states) {
		return new Promise(resolve => {
			const listener = state => {
				if (!states.includes(state)) return false;
				resolve(state);
				return true;
			};
			if (!listener(this.state)) this.waiting.push(listener);
		});
	}

	async startStreaming() {
		if (this.state === 'received') {
			this.state = 'streaming';
			this.emit('didReceiveResponseData', this.take());
		} else if (this.state === 'completed') return this.take();
		return null;
	}

	async cancelStreaming() {
		if (this.state === 'streaming') this.state = 'streamingCanceled';
	}

	take() {
		const all = new Uint8Array(Buffer.concat(this.chunks));
		this.chunks = [];
		return all;
	}

	get _rawHeaders() {
		return this.reply ? [...this.reply.headers] : [];
	}
	get status() {
		// Until the head of a reply is there, the getters give stand-by values, here -1.
		return this.reply?.status ?? -1;
	}
	get statusText() {
		return this.reply?.statusText ?? '';
	}
	get url() {
		return this.reply?.url ?? '';
	}
	get redirected() {
		return false;
	}
	get bodyUsed() {
		return false;
	}

	async arrayBuffer() {
		await this.until('completed');
		return this.take().buffer;
	}
	async text() {
		await this.until('completed');
		return Buffer.from(this.take()).toString();
	}
}

class NativeRequest extends global.expo.SharedObject {
	controller = new AbortController();

	constructor(response) {
		super();
		this.response = response;
	}

	async start(url, { method, headers, redirect }, body) {
		const { response, controller } = this;
		response.state = 'started';
		// These methods get an empty body if none is given. For others it must stay undefined,
		// since `fetch` refuses even an empty string as the body of a GET.
		const needsBody = ['POST', 'PUT', 'PATCH'].includes(method);
		const options = {
			method,
			headers,
			redirect,
			signal: controller.signal,
			body: body ?? (needsBody ? '' : undefined)
		};
		// While 'received', parts are collected, and while 'streaming', they are sent on. After
		// `cancelStreaming` the next part ends the loop, as does the 'failed' that `cancel` sets.
		const isOn = () => ['received', 'streaming', 'streamingCanceled'].includes(response.state);
		fetch(url, options).then(
			async reply => {
				response.reply = reply;
				response.to('received');
				try {
					for await (const part of reply.body ?? []) {
						if (!isOn()) break;
						if (response.state === 'received') response.chunks.push(part);
						else if (response.state === 'streaming') response.emit('didReceiveResponseData', new Uint8Array(part));
						else break;
					}
				} catch (error) {
					if (response.state === 'streaming') response.emit('didFailWithError', error.message);
					response.state = 'failed';
				}
				if (response.state === 'streaming') response.emit('didComplete');
				response.to('completed');
				response.emit('readyForJSFinalization');
			},
			error => {
				if (controller.signal.aborted) return;
				// Node's `fetch` rejects with a general error and puts the reason, such as a
				// refused connection, into `cause`.
				response.error = error.cause ?? error;
				response.to('failed');
				response.emit('readyForJSFinalization');
			}
		);
		// Only the network's failure throws here. A reply with status 500 is 'received' like any
		// other.
		if ((await response.until('received', 'failed')) === 'failed') throw response.error;
	}

	async cancel() {
		this.controller.abort();
		this.response.error = new Error('Fetch request has been canceled');
		// The event has to go out before the state changes, as only a response that is still
		// streaming gets it.
		if (this.response.state === 'streaming') this.response.emit('didFailWithError', this.response.error.message);
		this.response.to('failed');
	}
}

global.expo.modules.ExpoFetchModule = { NativeRequest, NativeResponse };

const { DeviceEventEmitter, NativeModules } = require('react-native');
// Loaded now, with this emitter: a second start loads all modules anew.
void global.WebSocket;
const WebSocket = node('ws');
/**
 * By the id that the caller of `connect` chose. A socket enters when it opens, so what is sent
 * before that is dropped without an error.
 */
const sockets = new Map();

const tell = (event, body) => DeviceEventEmitter.emit(event, body);

Object.assign(NativeModules.WebSocketModule, {
	connect(url, protocols, options, id) {
		// The origin is taken from the address, but an `origin` among the given headers wins,
		// being spread later.
		const socket = new WebSocket(url, protocols ?? [], {
			headers: { origin: new URL(url).origin, ...options?.headers }
		});
		socket.on('open', () => {
			sockets.set(id, socket);
			tell('websocketOpen', { id, protocol: socket.protocol });
		});
		// The event carries strings only, so binary data goes as base64: the bytes 1, 2, 3 arrive
		// as 'AQID'.
		socket.on('message', (data, isBinary) =>
			tell('websocketMessage', {
				id,
				type: isBinary ? 'binary' : 'text',
				data: data.toString(isBinary ? 'base64' : 'utf8')
			})
		);
		// `ws` emits 'close' after 'error'. The mark keeps that close from being told as a second
		// end.
		socket.on('error', ({ message }) => {
			socket.failed = true;
			tell('websocketFailed', { id, message });
		});
		socket.on('close', (code, reason) => {
			// 1006 means that the connection ended without a closing frame, which counts as a
			// failure. A close with 1000 is told as `websocketClosed`, with its reason.
			if (code === 1006 && !socket.failed) tell('websocketFailed', { id, message: 'Socket closed' });
			else if (!socket.failed) tell('websocketClosed', { id, code, reason: reason.toString() });
		});
	},
	send: (message, id) => sockets.get(id)?.send(message),
	ping: id => sockets.get(id)?.send(Buffer.alloc(0)),
	close(code, reason, id) {
		sockets.get(id)?.close(code, reason);
		// Later messages for this id are dropped, while the 'close' event is still told, as its
		// listener holds the id itself.
		sockets.delete(id);
	}
});

/** React Native's own, which answer at once in the preset. */
jest.requireActual('expo/src/winter/FormData').installFormDataPatch(FormData);
