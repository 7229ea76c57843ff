/*
 * Makes the actions for sort preferences; both take a partial record, under `preferences` in one
 * and `preference` in the other.
 */
import { SORT_PREFERENCES } from '../actionTypes';
import type { SortPreferencesState } from '../types';

export const setAllPreferences = (preferences: Partial<SortPreferencesState>) => ({
	type: SORT_PREFERENCES.SET_ALL,
	preferences
});

export const setPreference = (preference: Partial<SortPreferencesState>) => ({
	type: SORT_PREFERENCES.SET,
	preference
});
