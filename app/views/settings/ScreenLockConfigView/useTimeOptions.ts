import { useState } from 'react';
import i18n from '@/i18n';
import { useAppSelector } from '@/store/useAppSelector';

interface TimeOption {
	/** In seconds. */
	readonly value: number;
	readonly title: string;
	readonly disabled?: boolean;
}

const TIMES = [60, 300, 900, 1800, 3600] as const;

/** After which times the lock may show. A workspace that forces the lock may leave no choice. */
export function useTimeOptions(chosen: number): readonly TimeOption[] {
	const isForced = useAppSelector(({ settings }) => settings.Force_Screen_Lock);
	const adminTime = useAppSelector(({ settings }) => settings.Force_Screen_Lock_After) ?? 0;
	const [left, setLeft] = useState<number>();

	const adminOption = (value: number, disabled = false): TimeOption => ({
		value,
		title: i18n.t('After_seconds_set_by_admin', { seconds: value }),
		disabled
	});
	if (isForced && adminTime > 0) return [adminOption(adminTime, true)];

	// A forced time outlasts its lock. Whoever chooses another one may still think better of it.
	const isOwn = chosen === adminTime && !TIMES.some(time => time === chosen);
	if (isOwn && left !== chosen) setLeft(chosen);
	const options = TIMES.map(value => ({ value, title: i18n.t(`Local_authentication_auto_lock_${value}`) }));
	return left ? [...options, adminOption(left)] : options;
}
