/*
 * Keeps how the rooms list is sorted, grouped and drawn. Both actions lay their fields over the
 * state, so a field left out keeps its value, and setting what is already set returns the same
 * state.
 */
import { SORT_PREFERENCES } from '../actionTypes';
import type { AppAction } from '../appAction';
import { DisplayMode, SortBy } from '../enums';
import { patch } from '../patch';
import type { SortPreferencesState } from '../types';

export const initialState: SortPreferencesState = {
	sortBy: SortBy.Activity,
	groupByType: false,
	showFavorites: false,
	showUnread: false,
	showAvatar: true,
	displayMode: DisplayMode.Expanded
};

export default function sortPreferences(state = initialState, action: AppAction): SortPreferencesState {
	switch (action.type) {
		case SORT_PREFERENCES.SET_ALL:
			return patch(state, action.preferences);
		case SORT_PREFERENCES.SET:
			return patch(state, action.preference);
		default:
			return state;
	}
}
