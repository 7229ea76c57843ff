/** A page has fields for a day and for a time, but no dialogs of their own. These look like the page's alerts. */
import { askInDateTimeField } from './dateTimeField.web';
import type { DateTimeQuestion } from './dateTimeTypes';

export async function chooseDate({ value, earliestDay, texts }: DateTimeQuestion): Promise<Date | null> {
	const chosen = await askInDateTimeField({
		type: 'date',
		value: dayOf(value),
		min: earliestDay && dayOf(earliestDay),
		texts
	});
	return chosen ? new Date(`${chosen}T${timeOf(value)}`) : null;
}

export async function chooseTime({ value, texts }: DateTimeQuestion): Promise<Date | null> {
	const chosen = await askInDateTimeField({ type: 'time', value: timeOf(value), texts });
	return chosen ? new Date(`${dayOf(value)}T${chosen}`) : null;
}

const two = (value: number) => String(value).padStart(2, '0');

const dayOf = (date: Date) =>
	`${String(date.getFullYear()).padStart(4, '0')}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

const timeOf = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`;
