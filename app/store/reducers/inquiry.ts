/*
 * Keeps the queue of waiting chats and whether the user takes part in it. A fetched list replaces
 * the queue, and single adds, updates and removals then adjust it by `_id`.
 */
import { INQUIRY } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type CallFailure, toCallFailure } from '../callFailure';
import { patch, without } from '../patch';
import type { Inquiry } from '../types';

interface InquiryState {
	/** Whether the user takes chats from the queue. */
	readonly enabled: boolean;
	readonly queued: readonly Inquiry[];
	readonly error: CallFailure;
}

export const initialState: InquiryState = { enabled: false, queued: [], error: {} };

export default function inquiry(state = initialState, action: AppAction): InquiryState {
	switch (action.type) {
		case INQUIRY.SUCCESS:
			return patch(state, { queued: action.inquiries });
		case INQUIRY.FAILURE:
			return { ...state, error: toCallFailure(action.error) };
		case INQUIRY.SET_ENABLED:
			return patch(state, { enabled: action.enabled });
		case INQUIRY.QUEUE_ADD:
			return { ...state, queued: [...state.queued, action.inquiry] };
		case INQUIRY.QUEUE_UPDATE:
			// The entry keeps its place in the queue. An inquiry whose `_id` isn't queued is not
			// added.
			return {
				...state,
				queued: state.queued.map(queued => (queued._id === action.inquiry._id ? action.inquiry : queued))
			};
		case INQUIRY.QUEUE_REMOVE:
			// For an unknown id `without` returns the same list, so `patch` returns the same
			// state.
			return patch(state, { queued: without(state.queued, queued => queued._id === action.inquiryId) });
		case INQUIRY.RESET:
			return initialState;
		default:
			return state;
	}
}
