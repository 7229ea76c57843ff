import { ROOM } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch, without } from '../patch';

export interface RoomState {
	/** The rooms being left, deleted or forwarded: a team's go with it. */
	readonly rids: readonly string[];
	readonly isDeleting: boolean;
	/** The room whose screen is open; empty when none is. */
	readonly subscribedRoom: string;
	/** The load-more items whose messages are being fetched. */
	readonly historyLoaders: readonly string[];
}

export const initialState: RoomState = { rids: [], isDeleting: false, subscribedRoom: '', historyLoaders: [] };

export default function room(state = initialState, action: AppAction): RoomState {
	switch (action.type) {
		case ROOM.SUBSCRIBE:
			return patch(state, { subscribedRoom: action.rid });
		// The close of one room may arrive after the next has opened.
		case ROOM.UNSUBSCRIBE:
			return state.subscribedRoom === action.rid ? patch(state, { subscribedRoom: '' }) : state;
		case ROOM.LEAVE:
		case ROOM.DELETE:
			return patch(state, { rids: [action.room.rid, ...(action.selected ?? [])], isDeleting: true });
		case ROOM.FORWARD:
			return patch(state, { rids: [action.rid], isDeleting: true });
		case ROOM.REMOVED: {
			const rids = action.rid ? without(state.rids, rid => rid === action.rid) : [];
			return patch(state, { rids, isDeleting: rids.length > 0 });
		}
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
