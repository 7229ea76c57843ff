/** When a status ends by itself. */
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';

export const CLEAR_AFTER_OPTIONS = [
	{ value: '', label: 'Status_dont_clear' },
	{ value: '30', label: 'Status_30_minutes' },
	{ value: '60', label: 'Status_1_hour' },
	{ value: 'custom', label: 'Status_choose_date_and_time' }
] as const;

export interface ClearAfter {
	readonly value: (typeof CLEAR_AFTER_OPTIONS)[number]['value'];
	/** Counts with "custom" only. */
	readonly customDate?: Date;
}

/** Counted from now. Null for a status without an end. */
export function computeExpiresAt({ value, customDate }: ClearAfter): string | null {
	switch (value) {
		case '30':
		case '60':
			return dateLib().add(Number(value), 'minutes').toISOString();
		case 'custom':
			return customDate?.toISOString() ?? null;
		default:
			return null;
	}
}

/** Of a status that was set before, only the moment is known. */
export function getInitialClearAfterState(expiresAt: string | undefined): ClearAfter {
	const moment = dateLib(expiresAt ?? Number.NaN);
	return moment.isValid() && moment.isAfter(dateLib())
		? { value: 'custom', customDate: moment.toDate() }
		: { value: '' };
}

export function textOf({ value, customDate }: ClearAfter): string {
	if (value === 'custom' && customDate) return dateLib(customDate).format('LL LT');
	const option = CLEAR_AFTER_OPTIONS.find(one => one.value === value && value !== 'custom');
	return i18n.t(option?.label ?? 'Status_dont_clear');
}

export const isPast = ({ value, customDate }: ClearAfter): boolean =>
	value === 'custom' && !!customDate && customDate.getTime() <= Date.now();
