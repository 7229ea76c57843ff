import i18n from '@/i18n';
import { dateLib, datePattern } from '@/i18n/dateLib';

/** Until when a status holds; nothing for one without an end or past it. */
export function formatStatusExpiry(expiresAt: Date | string | null | undefined): string | undefined {
	if (!expiresAt) return undefined;
	const now = dateLib();
	const end = dateLib(expiresAt);
	// A time that can't be read is not after now either.
	if (!end.isAfter(now)) return undefined;
	const pattern = end.isSame(now, 'day') ? 'LT' : datePattern('MMM D, h:mm A', 'll LT');
	return i18n.t('Until', { time: end.format(pattern) });
}
