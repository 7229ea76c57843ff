/**
 * Dates as lists, threads and the screen reader tell them: the nearer the day, the less of it is said.
 * Words of the interface stand in square brackets, which the date library prints as they are.
 */

import i18n from '@/i18n';
import { dateLib, datePattern } from '@/i18n/dateLib';
import { joinTexts } from '@/i18n/joinTexts';

type DateValue = Date | number | string;

export const formatDate = (date: DateValue): string =>
	dateLib(date).calendar(null, {
		sameDay: 'LT',
		lastDay: `[${i18n.t('Yesterday')}]`,
		lastWeek: 'dddd',
		sameElse: 'L'
	});

export const formatDateThreads = (date: DateValue): string =>
	dateLib(date).calendar(null, {
		sameDay: 'LT',
		lastDay: `[${i18n.t('Yesterday')}] LT`,
		lastWeek: 'dddd LT',
		sameElse: 'LL'
	});

export const formatDateAccessibility = (date: DateValue): string =>
	dateLib(date).calendar(null, {
		sameDay: `[${i18n.t('Last_updated_at')}] LT`,
		lastDay: `[${joinTexts('words', i18n.t('Last_updated'), i18n.t('Yesterday'))}]`,
		lastWeek: `[${i18n.t('Last_updated_on')}] dddd`,
		sameElse: `[${i18n.t('Last_updated_on')}] ${datePattern('MMMM, Do YYYY', 'LL')}`
	});
