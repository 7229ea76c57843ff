/*
 * Tracks the connection to the workspace as two flags that are never both true: connecting after a
 * request, connected after success, and neither at the start or after a disconnect.
 */
import { METEOR } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch } from '../patch';

interface MeteorState {
	readonly connecting: boolean;
	readonly connected: boolean;
}

export const initialState: MeteorState = { connecting: false, connected: false };

export default function meteor(state = initialState, action: AppAction): MeteorState {
	switch (action.type) {
		case METEOR.REQUEST:
			return patch(state, { connecting: true, connected: false });
		case METEOR.SUCCESS:
			return patch(state, { connecting: false, connected: true });
		case METEOR.DISCONNECT:
			return initialState;
		default:
			return state;
	}
}
