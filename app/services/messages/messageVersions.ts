/** Which of two versions of a message is the later one: that of the database, or one that has just come. */
import { toTime } from '@/lib/time';
import { store } from '@/store/holder';
import { knownServerTime } from '../session/serverClock';
import type { NormalizedMessage } from './normalizeMessage';
import { messagesStatus } from './status';

interface StoredVersion {
	readonly status?: number | null;
	readonly _updatedAt: Date;
}

/** By how much the machines of a workspace may differ. */
const CLOCK_TOLERANCE = 5000;

/** What has come is later. */
export const isOutdated = (row: StoredVersion, message: NormalizedMessage): boolean =>
	!isReliable(row) || toTime(message._updatedAt) > toTime(row._updatedAt);

/** What has come is earlier: a later version was quicker. */
export const isOvertaken = (row: StoredVersion, message: NormalizedMessage): boolean =>
	isReliable(row) && toTime(message._updatedAt) < toTime(row._updatedAt);

/**
 * A row written here bears this device's time until the workspace's copy has come. And what a machine with a wrong clock
 * has stamped with a time to come would outlast every edit until then.
 */
function isReliable({ status, _updatedAt }: StoredVersion): boolean {
	const present = knownServerTime(store.getState().server.server);
	return status === messagesStatus.SENT && (present === null || toTime(_updatedAt) <= present + CLOCK_TOLERANCE);
}
