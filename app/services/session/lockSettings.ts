/** How the screen lock of a workspace is set. The lock itself is in `localAuthentication`. */
import { changeServer } from '@/database/changeRow';

/** In seconds: for a lock for which nobody has named a time. */
export const DEFAULT_AUTO_LOCK = 1800;

interface LockSettings {
	readonly autoLock?: boolean;
	/** The seconds away after which the lock shows. */
	readonly autoLockTime: number;
}

/** Nothing for a workspace that isn't known any more. */
export const saveLockSettings = (server: string, settings: LockSettings): Promise<void> =>
	changeServer(server, settings);
