/*
 * Holds the public settings of the workspace. Added settings are laid over the known ones, so a
 * partial batch removes nothing; only a clear empties the record.
 */
import { SETTINGS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { mapOf, withEntry } from '../maps';
import type { PublicSettings } from '../publicSettings';

export const initialState: PublicSettings = mapOf();

export default function settings(state = initialState, action: AppAction): PublicSettings {
	switch (action.type) {
		case SETTINGS.ADD:
			return mapOf(state, action.payload);
		case SETTINGS.UPDATE:
			return withEntry(state, action.payload.id, action.payload.value);
		case SETTINGS.CLEAR:
			return initialState;
		default:
			return state;
	}
}
