/*
 * Tracks the sync of the rooms list: whether one runs, whether the user pulled for it, and how the
 * last one failed.
 */
import { ROOMS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type CallFailure, toCallFailure } from '../callFailure';
import { patch } from '../patch';

interface RoomsState {
	readonly isFetching: boolean;
	/** The running sync is a full one that the user pulled for. */
	readonly refreshing: boolean;
	readonly failure: boolean;
	readonly errorMessage: CallFailure;
}

export const initialState: RoomsState = { isFetching: false, refreshing: false, failure: false, errorMessage: {} };

export default function rooms(state = initialState, action: AppAction): RoomsState {
	switch (action.type) {
		case ROOMS.REQUEST:
			// Leaves `refreshing` alone, so a request that follows a refresh doesn't end the sign
			// of the pull. Success and failure both end it.
			return { ...state, isFetching: true, failure: false, errorMessage: {} };
		case ROOMS.SUCCESS:
			return patch(state, { isFetching: false, refreshing: false });
		case ROOMS.FAILURE:
			// Names every field of the state, so nothing of the old one needs spreading.
			return { isFetching: false, refreshing: false, failure: true, errorMessage: toCallFailure(action.err) };
		case ROOMS.REFRESH:
			return patch(state, { isFetching: true, refreshing: true });
		default:
			return state;
	}
}
