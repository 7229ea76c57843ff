import EventEmitter from '@/lib/signals/EventEmitter';
import { removedRoom } from '@/store/actions/room';
import { store } from '@/store/holder';

interface GoneRoom {
	readonly rid: string;
}

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		ROOM_REMOVED: [GoneRoom];
		/** By the user's own wish. */
		ROOM_LEFT: [GoneRoom];
	}
}

/** The rooms that go together with what the user is leaving or deleting: a team's, or with their account all of them. */
const goingAlong = new Set<(rid: string) => boolean>();

/** The workspace may announce what has gone along this long after its answer, in milliseconds. */
const LATEST_NEWS = 3000;

/** The user knows that these rooms go, until the returned function is called and a moment longer. */
export function setGoingAlong(rids: readonly string[] | 'all'): () => void {
	const isGoing = (rid: string) => rids === 'all' || rids.includes(rid);
	goingAlong.add(isGoing);
	return () => void setTimeout(() => goingAlong.delete(isGoing), LATEST_NEWS);
}

/** The user has lost a room. Whoever is leaving or deleting it knows already. */
export function announceRemoval(rid: string): void {
	const { room } = store.getState();
	const isAwaited = room.isDeleting && room.rid === rid;
	const isGoingAlong = [...goingAlong].some(isGoing => isGoing(rid));
	EventEmitter.emit(isAwaited || isGoingAlong ? 'ROOM_LEFT' : 'ROOM_REMOVED', { rid });
	if (isAwaited) store.dispatch(removedRoom());
}

/** The user has put the room out of sight, and doesn't want it open either. */
export const announceHiding = (rid: string): void => EventEmitter.emit('ROOM_LEFT', { rid });

/** Tells of each room that is gone, and whether the user wanted it so. The returned function ends it. */
export function onRoomGone(tell: (rid: string, isOwnWish: boolean) => void): () => void {
	const stops = [
		EventEmitter.on('ROOM_REMOVED', ({ rid }) => tell(rid, false)),
		EventEmitter.on('ROOM_LEFT', ({ rid }) => tell(rid, true))
	];
	return () => {
		for (const stop of stops) stop();
	};
}
