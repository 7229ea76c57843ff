/** React Native's abort signals know neither their reason nor `throwIfAborted`. */
const { abort } = AbortController.prototype;
const signals = AbortSignal.prototype as unknown as {
	throwIfAborted?: (this: { aborted: boolean; reason: unknown }) => void;
};

AbortController.prototype.abort = function (
	reason: unknown = new DOMException('The operation was aborted.', 'AbortError')
) {
	// Set before the original `abort` runs, so that its listeners can already read the reason. A
	// second abort leaves the first reason alone.
	if (!this.signal.aborted) Object.defineProperty(this.signal, 'reason', { value: reason, configurable: true });
	abort.call(this);
};

signals.throwIfAborted ??= function () {
	if (this.aborted) throw this.reason;
};

export {};
