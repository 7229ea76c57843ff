/*
 * Keeps the current video conference calls and whether a call is being placed.
 */
import { VIDEO_CONF } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch, without } from '../patch';
import type { VideoConfCall } from '../types';

interface VideoConfState {
	/** Calls being rung, placed or accepted, at most one for each `callId`. */
	readonly calls: readonly VideoConfCall[];
	readonly calling: boolean;
}

export const initialState: VideoConfState = { calls: [], calling: false };

export default function videoConf(state = initialState, action: AppAction): VideoConfState {
	switch (action.type) {
		case VIDEO_CONF.SET:
			// Taking out the old entry first keeps one per `callId`. The new one goes last: with
			// calls A and B, setting A again gives B, A.
			return { ...state, calls: [...withoutCall(state, action.payload.callId), action.payload] };
		case VIDEO_CONF.REMOVE:
			return patch(state, { calls: withoutCall(state, action.payload.callId) });
		case VIDEO_CONF.SET_CALLING:
			return patch(state, { calling: action.payload });
		case VIDEO_CONF.CLEAR:
			return initialState;
		default:
			return state;
	}
}

/**
 * Returns the same list when no call has the id, which lets a removal leave the state as it was.
 */
const withoutCall = (state: VideoConfState, callId: string) => without(state.calls, call => call.callId === callId);
