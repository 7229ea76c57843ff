const { TestEnvironment } = require('jest-environment-jsdom');
const tellCaughtErrors = require('./jest-caught');
const XMLHttpRequest = require('./jest-request');

/**
 * A browser page that can reach a real server: jsdom has no `fetch` and no Web Crypto of its own, and
 * Node's `fetch` takes only Node's abort signals.
 */
class PageEnvironment extends TestEnvironment {
	handleTestEvent = tellCaughtErrors;

	async setup() {
		await super.setup();
		const fromNode = {
			fetch,
			Headers,
			Request,
			Response,
			// An upload made of jsdom's own would never end: they can't be streamed.
			Blob,
			File,
			FormData,
			AbortController,
			AbortSignal,
			TextEncoder,
			TextDecoder,
			XMLHttpRequest,
			structuredClone,
			setImmediate,
			clearImmediate,
			// jsdom's own typed arrays would not pass Node's checks.
			Uint8Array,
			ArrayBuffer
		};
		Object.assign(this.global, fromNode);
		Object.defineProperty(this.global, 'crypto', { value: globalThis.crypto, configurable: true });
	}
}

module.exports = PageEnvironment;
