import { ROOM } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch, without } from '../patch';

export interface RoomState {
	/** The room being left, deleted or forwarded. */
	readonly rid: string;
	readonly isDeleting: boolean;
	/** The room whose screen is open; empty when none is. */
	readonly subscribedRoom: string;
	/** The load-more items whose messages are being fetched. */
	readonly historyLoaders: readonly string[];
}

export const initialState: RoomState = { rid: '', isDeleting: false, subscribedRoom: '', historyLoaders: [] };

export default function room(state = initialState, action: AppAction): RoomState {
	switch (action.type) {
		case ROOM.SUBSCRIBE:
			return patch(state, { subscribedRoom: action.rid });
		// The close of one room may arrive after the next has opened.
		case ROOM.UNSUBSCRIBE:
			return state.subscribedRoom === action.rid ? patch(state, { subscribedRoom: '' }) : state;
		case ROOM.LEAVE:
		case ROOM.DELETE:
			return patch(state, { rid: action.room.rid, isDeleting: true });
		case ROOM.FORWARD:
			return patch(state, { rid: action.rid, isDeleting: true });
		case ROOM.REMOVED:
			return patch(state, { isDeleting: false });
		case ROOM.HISTORY_REQUEST:
			return { ...state, historyLoaders: [...state.historyLoaders, action.loaderId] };
		case ROOM.HISTORY_UI_LOADER_PUSH:
			if (state.historyLoaders.includes(action.loaderId)) return state;
			return { ...state, historyLoaders: [...state.historyLoaders, action.loaderId] };
		case ROOM.HISTORY_FINISHED:
		case ROOM.HISTORY_UI_LOADER_POP:
			return patch(state, { historyLoaders: without(state.historyLoaders, id => id === action.loaderId) });
		default:
			return state;
	}
}
