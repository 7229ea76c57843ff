import type { LinkOf } from '@/lib/deepLinks';
import { SHARE } from '../actionTypes';
import type { AppAction } from '../appAction';

interface ShareState {
	/** What another app handed over; empty when nothing is being shared. */
	readonly params: Partial<LinkOf<'shared'>>;
}

export const initialState: ShareState = { params: {} };

export default function share(state = initialState, action: AppAction): ShareState {
	return action.type === SHARE.SET_PARAMS ? { params: action.params } : state;
}
