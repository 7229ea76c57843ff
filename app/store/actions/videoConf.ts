import { VIDEO_CONF } from '../actionTypes';
import type { ConferenceDevices, VideoConfCall, VideoConfEvent, VideoConfStart } from '../types';

export const handleVideoConfIncomingWebsocketMessages = (data: VideoConfEvent) => ({
	type: VIDEO_CONF.HANDLE_INCOMING_WEBSOCKET_MESSAGES,
	data
});

export const initVideoCall = (payload: VideoConfStart) => ({ type: VIDEO_CONF.INIT_CALL, payload });

/** Without a `callId` the call being placed is cancelled. */
export const cancelCall = (payload: { readonly callId?: string }) => ({ type: VIDEO_CONF.CANCEL_CALL, payload });

/** Without a word on the devices the user comes in with the microphone alone. */
export const acceptCall = (payload: { readonly callId: string } & Partial<ConferenceDevices>) => ({
	type: VIDEO_CONF.ACCEPT_CALL,
	payload
});

export const setVideoConfCall = (payload: VideoConfCall) => ({ type: VIDEO_CONF.SET, payload });

export const removeVideoConfCall = (payload: { readonly callId: string }) => ({ type: VIDEO_CONF.REMOVE, payload });

export const setCalling = (payload: boolean) => ({ type: VIDEO_CONF.SET_CALLING, payload });

export const clearVideoConfCalls = () => ({ type: VIDEO_CONF.CLEAR });
