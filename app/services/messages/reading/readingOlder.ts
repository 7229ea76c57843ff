/** Whoever reads older messages doesn't see what comes in below them: it stays unread, and is told of. */

import { isRoomCovered } from '@/lib/navigation/navigationService';
import { store } from '@/store/holder';

/** By the id of the room or the thread. */
const readers = new Map<string, boolean>();
const listeners = new Set<(place: string, isReadingOlder: boolean) => void>();

export const isReadingOlder = (place: string): boolean => readers.get(place) ?? false;

/** Its screen is in front, and shows what comes in. */
export const isInSight = (rid: string, tmid?: string): boolean =>
	store.getState().room.subscribedRoom === rid && !isRoomCovered(rid, tmid) && !isReadingOlder(tmid ?? rid);

/** To be called by the screen that shows them. */
export function noteReader(place: string, readsOlder: boolean): void {
	if (isReadingOlder(place) === readsOlder) return;
	readers.set(place, readsOlder);
	for (const listener of listeners) listener(place, readsOlder);
}

/** The screen has closed, and nobody has come back to the newest messages. */
export const forgetReader = (place: string): void => void readers.delete(place);

export function followReader(place: string, then: (readsOlder: boolean) => void): () => void {
	const listener = (changed: string, readsOlder: boolean) => changed === place && then(readsOlder);
	listeners.add(listener);
	return () => void listeners.delete(listener);
}
