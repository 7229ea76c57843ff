/*
 * Fetches a user's subscriptions and rooms side by side, joins them by room id and writes the
 * result to the local database, timing the whole. Each subscription yields one row, and a second
 * one for the room's last message if there is one.
 */
import { copyFields } from '@/database/models/columns';
import { getDatabase } from '@/database/manager';
import { prepareRow } from '@/database/prepareRow';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';

export interface Session {
	readonly url: string;
	readonly userId: string;
	readonly authToken: string;
}

/** Fetches all rooms and writes them in one batch. Resolves with the milliseconds that this took. */
export async function syncRooms({ url, userId, authToken }: Session): Promise<number> {
	const database = getDatabase(url);
	const headers = { 'X-User-Id': userId, 'X-Auth-Token': authToken };
	const get = async <Update>(call: string): Promise<readonly Update[]> => {
		const reply = await fetch(`${url}/api/v1/${call}`, { headers });
		return (await reply.json()).update;
	};

	// Starts before the requests, so the result covers network, parsing and writing.
	const start = performance.now();
	const [subscriptions, received] = await Promise.all([
		get<ServerSubscription>('subscriptions.get'),
		get<ServerRoom>('rooms.get')
	]);
	const rooms = new Map(received.map(room => [room._id, room]));
	await database.write(() =>
		database.batch(
			subscriptions.flatMap(subscription => {
				const room = rooms.get(subscription.rid);
				const message = room?.lastMessage;
				// Where both have a field, the subscription's value wins because it is spread
				// later. A subscription without a matching room keeps just its own fields, since
				// spreading undefined adds nothing.
				const fields = { ...room, ...subscription, roomUpdatedAt: new Date() };
				return [
					prepareRow(database.get(SUBSCRIPTIONS_TABLE), subscription.rid, row => copyFields(row, fields)),
					...(message
						? [prepareRow(database.get(MESSAGES_TABLE), message._id, row => copyFields(row, message))]
						: [])
				];
			})
		)
	);
	return performance.now() - start;
}
