import EventEmitter from '@/lib/EventEmitter';
import { removedRoom } from '@/store/actions/room';
import { store } from '@/store/holder';

declare module '@/lib/EventEmitter' {
	interface AppEvents {
		ROOM_REMOVED: [{ readonly rid: string; readonly isOwnWish: boolean }];
	}
}

/** Closes the screen of a room that the user has lost. Whoever is leaving or deleting it knows already. */
export function announceRemoval(rid: string): void {
	const isOwnWish = store.getState().room.rids.includes(rid);
	EventEmitter.emit('ROOM_REMOVED', { rid, isOwnWish });
	if (isOwnWish) store.dispatch(removedRoom(rid));
}
