/*
 * Tells a screen reader how many results a search has found, with separate texts for none, one and
 * several.
 */
import i18n from '@/i18n';
import { announce } from '@/platform/accessibility';

export function announceSearchResultsForAccessibility(count: number): void {
	if (count < 1) announce(i18n.t('No_results_found'));
	else if (count === 1) announce(i18n.t('One_result_found'));
	else announce(i18n.t('Search_Results_found', { count }));
}
