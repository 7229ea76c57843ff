import { inParts } from '@/lib/inParts';
import { toTime } from '@/lib/time';
import type { ServerRoom, ServerSubscription } from '@/server/calls/rooms';
import type { RoomList } from './storeRoomChanges';

/** A phone takes a tenth of a second to store so many rooms. */
const ROOMS_AT_ONCE = 100;

interface ListedRoom {
	readonly subscription?: ServerSubscription;
	readonly room?: ServerRoom;
}

/**
 * Divides a long list, so that the app can draw and be used while it is stored. Each part holds all that is known of its
 * rooms. The latest rooms come first: they are what the user sees first.
 */
export function inPortions({ subscriptions, rooms, removed }: RoomList): RoomList[] {
	const listed = new Map<string, ListedRoom>();
	for (const subscription of subscriptions) listed.set(subscription.rid, { subscription });
	for (const room of rooms) listed.set(room._id, { ...listed.get(room._id), room });
	const all = [...listed.values()]
		.map(one => ({ ...one, time: timeOfActivity(one) }))
		.sort((one, other) => other.time - one.time);

	const portions = inParts(all, ROOMS_AT_ONCE).map(some => ({
		subscriptions: some.flatMap(({ subscription }) => subscription ?? []),
		rooms: some.flatMap(({ room }) => room ?? [])
	}));
	const last = portions.pop() ?? { subscriptions: [], rooms: [] };
	// A room that the user has left and joined again has its new subscription by then, and stays.
	return [...portions, { ...last, removed }];
}

const timeOfActivity = ({ subscription, room }: ListedRoom): number =>
	toTime(room?.lm ?? subscription?.lr ?? subscription?.ts ?? room?._updatedAt);
