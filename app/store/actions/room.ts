import { ROOM } from '../actionTypes';
import type { ERoomType } from '../enums';
import type { LivechatTransfer, RoomToRemove } from '../types';

export const subscribeRoom = (rid: string) => ({ type: ROOM.SUBSCRIBE, rid });

export const unsubscribeRoom = (rid: string) => ({ type: ROOM.UNSUBSCRIBE, rid });

/** A room of the workspace's own, which has its id in `_id`, or one that the user has a subscription to. */
type KnownRoom = RoomToRemove | (Omit<RoomToRemove, 'rid'> & { readonly rid?: undefined; readonly _id: string });

const withRid = (room: KnownRoom): RoomToRemove => (room.rid === undefined ? { ...room, rid: room._id } : room);

/** `selected` are the ids of the team's rooms to leave as well. */
export const leaveRoom = (roomType: ERoomType, room: KnownRoom, selected?: readonly string[]) => ({
	type: ROOM.LEAVE,
	roomType,
	room: withRid(room),
	selected
});

/** `selected` are the ids of the team's rooms to delete as well. */
export const deleteRoom = (roomType: ERoomType, room: KnownRoom, selected?: readonly string[]) => ({
	type: ROOM.DELETE,
	roomType,
	room: withRid(room),
	selected
});

export const forwardRoom = (rid: string, transferData: LivechatTransfer) => ({ type: ROOM.FORWARD, rid, transferData });

export const removedRoom = () => ({ type: ROOM.REMOVED });

export const userTyping = (rid: string, status = true, args?: { readonly tmid?: string }) => ({
	type: ROOM.USER_TYPING,
	rid,
	status,
	args
});

interface LoaderId {
	/** The load-more item that asked. */
	readonly loaderId: string;
}

export const roomHistoryRequest = ({ rid, t, loaderId }: LoaderId & { readonly rid: string; readonly t: string }) => ({
	type: ROOM.HISTORY_REQUEST,
	rid,
	t,
	loaderId
});

export const roomHistoryFinished = ({ loaderId }: LoaderId) => ({ type: ROOM.HISTORY_FINISHED, loaderId });

export const roomHistoryUiLoaderPush = ({ loaderId }: LoaderId) => ({ type: ROOM.HISTORY_UI_LOADER_PUSH, loaderId });

export const roomHistoryUiLoaderPop = ({ loaderId }: LoaderId) => ({ type: ROOM.HISTORY_UI_LOADER_POP, loaderId });
