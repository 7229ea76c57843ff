import { dateLib } from '@/i18n/dateLib';
import { getItem } from '@/platform/storage/plainKeyValue';
import { LocalAuthConstants } from '@/services/session/localAuthentication';

const { LOCKED_OUT_TIMER_KEY, TIME_TO_LOCK } = LocalAuthConstants;

/** When the stored lockout ends, null without one. */
export async function getLockedUntil(): Promise<Date | null> {
	const began = await getItem(LOCKED_OUT_TIMER_KEY);
	if (!began) return null;
	// With the clock set back since, it would seem to begin in the future.
	return new Date(Math.min(dateLib(began).valueOf(), Date.now()) + TIME_TO_LOCK);
}

/** The milliseconds until then, negative afterwards. */
export function getDiff(date: Date): number {
	return date.getTime() - Date.now();
}
