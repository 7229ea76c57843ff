import { onAppStateChange } from '@/platform/window/appState';

/** Timers rest while a device sleeps, so the clock is looked at again and again. */
const LOOK_EVERY = 60_000;

const listeners = new Set<() => void>();
let day = '';
let stop = () => {};

/** Calls back when another day has begun, for texts such as "Yesterday". */
export function onDayChange(listener: () => void): () => void {
	if (!listeners.size) start();
	listeners.add(listener);
	return () => {
		listeners.delete(listener);
		if (!listeners.size) stop();
	};
}

function start(): void {
	day = today();
	const timer = setInterval(look, LOOK_EVERY);
	const stopFollowing = onAppStateChange(look);
	stop = () => {
		clearInterval(timer);
		stopFollowing();
	};
}

function look(): void {
	if (day === today()) return;
	day = today();
	for (const listener of [...listeners]) listener();
}

const today = (): string => new Date().toDateString();
