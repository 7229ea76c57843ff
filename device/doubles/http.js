/** Expo's `fetch` as its Kotlin module (expo.modules.fetch) speaks HTTP, over Node's. */
const { fetch, AbortController } = global.__node;

class NativeResponse extends global.expo.SharedObject {
	state = 'initialized';
	chunks = [];
	waiting = [];

	/**
	 * Each waiting listener hears the new state once. One that returns true has got what it waited
	 * for and is dropped, the others stay for a later state.
	 */
	to(state) {
		this.state = state;
		this.waiting = this.waiting.filter(listener => !listener(state));
	}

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

	/**
	 * What arrived before the call goes out as one event, and later parts follow from the loop in
	 * `start`. If the body is already complete, its bytes are the return value and no event comes.
	 */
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

	/**
	 * Bytes are handed out once, as the list is emptied. The copy matters to `arrayBuffer`: a
	 * small Buffer can lie in a pool that Node shares, and its `.buffer` would be the whole pool.
	 */
	take() {
		const all = new Uint8Array(Buffer.concat(this.chunks));
		this.chunks = [];
		return all;
	}

	get _rawHeaders() {
		return this.reply ? [...this.reply.headers] : [];
	}
	get status() {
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
		const needsBody = ['POST', 'PUT', 'PATCH'].includes(method);
		const options = {
			method,
			headers,
			redirect,
			signal: controller.signal,
			body: body ?? (needsBody ? '' : undefined)
		};
		const isOn = () => ['received', 'streaming', 'streamingCanceled'].includes(response.state);
		// Not awaited, so that `start` can return at the head of the reply while the body is still
		// being read.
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
				// A failure or a cancellation has already moved the state on, so a stream hears of
				// its end by `didFailWithError` or `didComplete`, not by both.
				if (response.state === 'streaming') response.emit('didComplete');
				response.to('completed');
				response.emit('readyForJSFinalization');
			},
			error => {
				// `cancel` has set its own error and state by now, which the error of the abort
				// must not replace.
				if (controller.signal.aborted) return;
				response.error = error.cause ?? error;
				response.to('failed');
				response.emit('readyForJSFinalization');
			}
		);
		if ((await response.until('received', 'failed')) === 'failed') throw response.error;
	}

	async cancel() {
		this.controller.abort();
		this.response.error = new Error('Fetch request has been canceled');
		if (this.response.state === 'streaming') this.response.emit('didFailWithError', this.response.error.message);
		this.response.to('failed');
	}
}

global.expo.modules.ExpoFetchModule = { NativeRequest, NativeResponse };
