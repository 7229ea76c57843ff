/**
 * What devices know beyond React Native's own types and the ES2022 of its engine. Only the check of what devices load
 * reads this. Before adding something, make sure that it is there on a phone.
 */

/** The engine has some of ES2023, but neither `toSorted` nor `groupBy`. */
interface ReadonlyArray<T> {
	findLast<Found extends T>(test: (item: T, index: number) => item is Found): Found | undefined;
	findLast(test: (item: T, index: number) => unknown): T | undefined;
	findLastIndex(test: (item: T, index: number) => unknown): number;
	toReversed(): T[];
}
interface Array<T> {
	findLast<Found extends T>(test: (item: T, index: number) => item is Found): Found | undefined;
	findLast(test: (item: T, index: number) => unknown): T | undefined;
	findLastIndex(test: (item: T, index: number) => unknown): number;
	toReversed(): T[];
}

/** Brought by `app/platform/abortSignals.ts`. */
interface AbortSignal {
	readonly reason: unknown;
	throwIfAborted(): void;
}
interface AbortController {
	abort(reason?: unknown): void;
}

/** Brought by Expo. */
declare namespace AbortSignal {
	function any(signals: readonly AbortSignal[]): AbortSignal;
	function timeout(milliseconds: number): AbortSignal;
}
interface Response {
	readonly body: { getReader(): { read(): Promise<{ done: boolean; value?: Uint8Array }> } } | null;
}
declare const DOMException: new (message?: string, name?: string) => Error;

/** Brought by the engine and React Native. */
declare const performance: { now(): number };
declare function btoa(text: string): string;
declare function atob(text: string): string;
declare function requestIdleCallback(task: () => void, options?: { readonly timeout: number }): number;
/** So that a promise can be resolved by it. */
declare function setTimeout(handler: (nothing: unknown) => void, timeout?: number): number;
interface Console {
	count(): void;
	countReset(): void;
	time(): void;
	timeLog(): void;
	timeEnd(): void;
}

/** Devices keep no answers, and read past this. */
interface RequestInit {
	cache?: 'no-store';
}

type CloseEvent = WebSocketCloseEvent;

/** The part of Web Crypto that the app uses, which `react-native-quick-crypto` has, too. */
interface CryptoKey {
	readonly type: string;
}
type JsonWebKey = { readonly [part in 'kty' | 'alg' | 'n' | 'e' | 'd' | 'p' | 'q' | 'dp' | 'dq' | 'qi']?: string } & {
	readonly ext?: boolean;
	readonly key_ops?: string[];
};
interface SubtleCrypto {
	generateKey(
		algorithm: object,
		extractable: boolean,
		usages: string[]
	): Promise<{ publicKey: CryptoKey; privateKey: CryptoKey }>;
	importKey(
		format: string,
		key: object,
		algorithm: string | object,
		extractable: boolean,
		usages: string[]
	): Promise<CryptoKey>;
	exportKey(format: 'jwk', key: CryptoKey): Promise<JsonWebKey>;
	deriveBits(algorithm: object, key: CryptoKey, length: number): Promise<ArrayBuffer>;
	encrypt(algorithm: string | object, key: CryptoKey, data: Uint8Array): Promise<ArrayBuffer>;
	decrypt(algorithm: string | object, key: CryptoKey, data: Uint8Array): Promise<ArrayBuffer>;
	verify(algorithm: object, key: CryptoKey, signature: Uint8Array, data: Uint8Array): Promise<boolean>;
}
