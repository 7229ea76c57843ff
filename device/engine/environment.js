// For what runs outside.
require('tsx/cjs');
globalThis.WebSocket ??= require('ws');
const { TestEnvironment } = require('jest-environment-node');
const tellCaughtErrors = require('../../scripts/jest-caught');

/** What Node has and a device's engine hasn't. React Native and Expo bring some of it, which then comes from them. */
const NOT_ON_DEVICES = [
	'AbortController',
	'AbortSignal',
	'Blob',
	'BroadcastChannel',
	'CompressionStream',
	'CustomEvent',
	'Crypto',
	'CryptoKey',
	'DOMException',
	'DecompressionStream',
	'Event',
	'EventTarget',
	'File',
	'FormData',
	'Headers',
	'MessageChannel',
	'MessageEvent',
	'MessagePort',
	'Navigator',
	'ReadableStream',
	'Request',
	'Response',
	'SubtleCrypto',
	'TextDecoder',
	'TextDecoderStream',
	'TextEncoderStream',
	'TransformStream',
	'URL',
	'URLSearchParams',
	'WebAssembly',
	'WebSocket',
	'WritableStream',
	'crypto',
	'fetch',
	'navigator',
	'structuredClone',
	'localStorage',
	'sessionStorage'
];

/** What the engine of the installed React Native lacks though TypeScript's library for ES2023 promises it. */
const NOT_IN_HERMES = `
	delete Array.prototype.toSorted; delete Array.fromAsync; delete Object.groupBy; delete Map.groupBy;
	delete globalThis.Iterator; delete globalThis.FinalizationRegistry; delete globalThis.SharedArrayBuffer; delete globalThis.Atomics;
	const shared = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
	for (const name of Object.getOwnPropertyNames(shared)) if (name !== 'constructor') delete shared[name];
	for (const name of Object.getOwnPropertyNames(Intl))
		if (!['getCanonicalLocales', 'Collator', 'DateTimeFormat', 'NumberFormat'].includes(name)) delete Intl[name];
`;

/** React Native's JavaScript with nothing of Node around it, except for the doubles of native modules (`__node`). */
module.exports = class DeviceEnvironment extends TestEnvironment {
	handleTestEvent = tellCaughtErrors;
	customExportConditions = ['require', 'react-native'];

	// Not in `setup`, which comes after the modules that set up the globals.
	constructor(...options) {
		super(...options);
		this.global.__node = { require, fetch, AbortController, FormData, Blob, crypto, Buffer, URL };
		for (const name of NOT_ON_DEVICES) delete this.global[name];
		// The workspace outside is handed dates by tests, and has to know them as such.
		this.global.Date = Date;
		require('node:vm').runInContext(NOT_IN_HERMES, this.context);
	}

	/** What the app has begun ends with it. */
	timers = new Set();

	async setup() {
		await super.setup();
		this.global.__node.SQLite = (await require('sql.js')()).Database;
		for (const name of ['setTimeout', 'setInterval']) {
			const start = this.global[name];
			this.global[name] = (...task) => {
				const timer = start(...task);
				this.timers.add(timer);
				return timer;
			};
		}
	}

	async teardown() {
		for (const timer of this.timers) clearTimeout(timer);
		await super.teardown();
	}
};
