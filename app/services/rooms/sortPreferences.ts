import { partial } from 'valibot';
import UserPreferences from '@/database/userPreferences';
import { type SortPreferencesState, sortPreferences } from '@/store/types';

const SORT_PREFS_KEY = 'VQ_SORT_PREFS_KEY';

const stored = partial(sortPreferences);

/** How this device sorts and draws the rooms list: only what the user has ever changed is stored. */
export function getSortPreferences(): Partial<SortPreferencesState> | null {
	return UserPreferences.getMap(SORT_PREFS_KEY, stored);
}

export function saveSortPreference(change: Partial<SortPreferencesState>): void {
	UserPreferences.setMap(SORT_PREFS_KEY, { ...getSortPreferences(), ...change });
}
