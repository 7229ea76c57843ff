import type { Reaction } from '@/database/models/values';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';

/** How many are named before the rest are counted. */
const MOST_NAMED = 3;

/** "bob, you, carol and 2 more" */
export function reactedPeople({ usernames, names }: Reaction, username?: string, useRealName = false): string {
	const named = usernames.slice(0, MOST_NAMED).map((person, index) => {
		if (person === username) return i18n.t('you');
		return (useRealName && names?.[index]) || person;
	});
	const further = usernames.length - named.length;
	if (further > 0) return joinTexts('words', joinTexts('list', ...named), i18n.t('and_N_more', { count: further }));
	return joinTexts('and', ...named);
}
