import { IN_APP_FEEDBACK } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type Entries, mapOf, withEntry, withoutEntry } from '../maps';

/** The messages for which the open room still owes a haptic signal: each id under itself. */
type InAppFeedbackState = Entries<string>;

export const initialState: InAppFeedbackState = mapOf();

export default function inAppFeedback(state = initialState, action: AppAction): InAppFeedbackState {
	switch (action.type) {
		case IN_APP_FEEDBACK.SET:
			return withEntry(state, action.msgId, action.msgId);
		case IN_APP_FEEDBACK.REMOVE:
			return withoutEntry(state, action.msgId);
		case IN_APP_FEEDBACK.CLEAR:
			return initialState;
		default:
			return state;
	}
}
