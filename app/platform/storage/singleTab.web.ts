import { isPageNeeded, reloadPage } from '../window/pageClose.web';

/**
 * Each tab keeps the databases in its own memory, and two of them would overwrite each other's changes. So only one tab
 * works at a time: the one that holds this lock.
 */
const LOCK = 'databases';

/** Held by the tab that works, for as long as it is in a call. */
const CALL_LOCK = 'call';

/** How long a reloaded page may have to wait for the lock of its predecessor. */
const PATIENCE = 1000;

// Browsers offer locks to secure pages only, and the app's stored secrets need such a page as well.
const locks: LockManager | undefined = navigator.locks;
const tabs = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel(LOCK);

let isWorking = !locks;
let waiting = new AbortController();

/**
 * Call it before anything opens a database. True when this tab may work; false when another one does, and then this one
 * should say so and offer to take over.
 */
export async function claimTab(): Promise<boolean> {
	const limit = setTimeout(() => waiting.abort(), PATIENCE);
	await holdLock();
	clearTimeout(limit);
	return isWorking;
}

/** Resolves when this tab may work after all: the other one has closed, or has made way for this one. */
export async function waitForTab(): Promise<void> {
	while (!isWorking) await holdLock();
}

/** The tab that works saves its changes and lets go. It then starts anew and finds itself locked out. */
export function takeOver(): void {
	tabs?.postMessage('take over');
}

/** How long a tab may take to answer, in milliseconds. The browser lets some sleep. */
const ANSWER_LIMIT = 1000;

/** Whether something in the tab that works would be lost with its page. */
export function isOtherTabNeeded(): Promise<boolean> {
	return new Promise(resolve => {
		const answer = (isNeeded: boolean) => {
			tabs?.removeEventListener('message', hear);
			resolve(isNeeded);
		};
		const hear = ({ data }: MessageEvent) => {
			if (data === 'needed' || data === 'free') answer(data === 'needed');
		};
		tabs?.addEventListener('message', hear);
		tabs?.postMessage('needed?');
		setTimeout(answer, ANSWER_LIMIT, false);
	});
}

/** Another tab takes over only after a question, until the returned function is called. */
export function noteCall(): () => void {
	let end = () => {};
	const ended = new Promise<void>(resolve => {
		end = resolve;
	});
	locks?.request(CALL_LOCK, { mode: 'shared' }, () => ended).catch(() => {});
	return end;
}

export async function isOtherTabInCall(): Promise<boolean> {
	const { held = [] } = (await locks?.query()) ?? {};
	return held.some(({ name }) => name === CALL_LOCK);
}

tabs?.addEventListener('message', ({ data }) => {
	if (data === 'needed?' && isWorking) tabs.postMessage(isPageNeeded() ? 'needed' : 'free');
	if (data !== 'take over') return;
	if (isWorking) reloadPage();
	// Another waiting tab is to be the next one, so this one goes to the end of the queue.
	else waiting.abort();
});

/** Resolves once this tab holds the lock, or has been called out of the queue. */
function holdLock(): Promise<void> {
	if (!locks) return Promise.resolve();
	waiting = new AbortController();
	return new Promise(resolve => {
		const untilTabCloses = new Promise<never>(() => {});
		const hold = () => {
			isWorking = true;
			resolve();
			return untilTabCloses;
		};
		locks.request(LOCK, { signal: waiting.signal }, hold).catch(() => resolve());
	});
}
