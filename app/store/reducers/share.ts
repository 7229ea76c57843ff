import type { ShareParams } from '../actions/share';
import { SHARE } from '../actionTypes';
import type { AppAction } from '../appAction';

interface ShareState {
	/** What another app handed over; empty when nothing is being shared. */
	readonly params: ShareParams;
	/** Counts what came so far, to tell it from what came before. */
	readonly round: number;
}

export const initialState: ShareState = { params: {}, round: 0 };

export default function share(state = initialState, action: AppAction): ShareState {
	if (action.type !== SHARE.SET_PARAMS) return state;
	const { params } = action;
	const isNew = (params.text || params.mediaUris) && !params.isWritten;
	return { params, round: state.round + (isNew ? 1 : 0) };
}
