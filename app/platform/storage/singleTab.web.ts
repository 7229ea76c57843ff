/**
 * Each tab keeps the databases in its own memory, and two of them would overwrite each other's changes. So only one tab
 * works at a time: the one that holds this lock.
 */
const LOCK = 'databases';

/** How long a reloaded page may have to wait for the lock of its predecessor. */
const PATIENCE = 1000;

// Browsers offer locks to secure pages only, and the app's stored secrets need such a page as well.
const locks: LockManager | undefined = navigator.locks;
const tabs = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel(LOCK);

/**
 * Call it before anything opens a database. True when this tab may work; false when another one does, and then this one
 * should say so and offer to take over.
 */
export async function claimTab(): Promise<boolean> {
	try {
		await holdLock(AbortSignal.timeout(PATIENCE));
		return true;
	} catch {
		return false;
	}
}

/** Resolves when the other tab has saved its changes and let go. That tab then starts anew and finds itself locked out. */
export async function takeOver(): Promise<void> {
	tabs?.postMessage('take over');
	await holdLock();
}

function holdLock(signal?: AbortSignal): Promise<void> {
	if (!locks) return Promise.resolve();
	return new Promise((resolve, reject) => {
		const untilTabCloses = new Promise<never>(() => {});
		const hold = () => {
			tabs?.addEventListener('message', () => window.location.reload());
			resolve();
			return untilTabCloses;
		};
		locks.request(LOCK, { signal }, hold).catch(reject);
	});
}
