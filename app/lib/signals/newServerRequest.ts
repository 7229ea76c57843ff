import EventEmitter from './EventEmitter';

const NEW_SERVER = 'NewServer';

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		[NEW_SERVER]: [{ readonly server: string }];
	}
}

/** Somebody who has gone elsewhere meanwhile shouldn't find the address on that screen much later. */
const WANTED_FOR = 10_000;

let waiting: { readonly server: string; readonly since: number } | null = null;

/** Has the screen for adding a workspace ask for this one, now or as soon as it comes up. */
export function requestNewServer(server: string): void {
	waiting = { server, since: Date.now() };
	EventEmitter.emit(NEW_SERVER, { server });
}

export function onNewServerRequest(listener: (server: string) => void): () => void {
	const take = ({ server }: { readonly server: string }) => {
		waiting = null;
		listener(server);
	};
	const stop = EventEmitter.on(NEW_SERVER, take);
	if (waiting && Date.now() - waiting.since < WANTED_FOR) take(waiting);
	return stop;
}
