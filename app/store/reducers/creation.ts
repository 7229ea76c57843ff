/*
 * Makes the reducer for a form that creates a room. The action group is passed in first, so that
 * each kind of room gets a state of its own with the same steps: a request, then success or
 * failure.
 */
import type { CREATE_CHANNEL, CREATE_DISCUSSION } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type CallFailure, toCallFailure } from '../callFailure';
import type { CreatedRoom } from '../types';

/** How far a form that creates a room has come. */
interface CreationState {
	readonly isFetching: boolean;
	readonly failure: boolean;
	/** Empty until a room has been created. */
	readonly result: Partial<CreatedRoom>;
	readonly error: CallFailure;
}

export const initialState: CreationState = { isFetching: false, failure: false, result: {}, error: {} };

export const creationReducer =
	(group: typeof CREATE_CHANNEL | typeof CREATE_DISCUSSION) =>
	(state = initialState, action: AppAction): CreationState => {
		switch (action.type) {
			case group.REQUEST:
				// Clears the last failure before a new try, but leaves `result`, which holds the
				// last created room until another success.
				return { ...state, isFetching: true, failure: false, error: {} };
			case group.SUCCESS:
				return { ...state, isFetching: false, failure: false, result: action.data };
			case group.FAILURE:
				return { ...state, isFetching: false, failure: true, error: toCallFailure(action.err) };
			default:
				return state;
		}
	};
