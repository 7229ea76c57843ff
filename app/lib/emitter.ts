/** Small signals between components: the navigator is ready, a download has finished, an audio has the focus. */
interface Signals {
	navigationReady: undefined;
	/** The key of the audio that plays now, or "" when one has run to its end. */
	audioFocused: string;
	addMarkdown: { style: 'bold' | 'italic' | 'strike' | 'code' | 'code-block' };
	toolbarMention: undefined;
	/** Followed by the address of the download; carries the local file's URI. */
	[download: `downloadMedia${string}`]: string;
}

type Handler<Name extends keyof Signals> = (payload: Signals[Name]) => void;

const handlers = new Map<string, Handler<never>[]>();

export const emitter = {
	on<Name extends keyof Signals>(name: Name, handler: Handler<Name>): void {
		handlers.set(name, [...(handlers.get(name) ?? []), handler]);
	},

	/** Without a handler: every handler of that name. */
	off<Name extends keyof Signals>(name: Name, handler?: Handler<Name>): void {
		const rest = handler ? (handlers.get(name) ?? []).filter(other => other !== handler) : [];
		if (rest.length) handlers.set(name, rest);
		else handlers.delete(name);
	},

	emit<Name extends keyof Signals>(
		name: Name,
		...[payload]: Signals[Name] extends undefined ? [] : [payload: Signals[Name]]
	): void {
		for (const handler of handlers.get(name) ?? []) handler(payload as never);
	}
};
