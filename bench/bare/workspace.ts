import type { Model } from '@nozbe/watermelondb';
import { getDatabase } from '@/database/manager';
import { Message } from '@/database/models/workspace/Message';
import { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { Subscription } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { ServerMessage } from '@/server/messages';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { updateMessages } from '@/services/messages/updateMessages';

export interface Session {
	/** Of the workspace. */
	readonly url: string;
	readonly userId: string;
	readonly authToken: string;
}

/** Stores a channel's whole history, as the client would do page by page. */
export async function storeHistory({ session, rid }: { session: Session; rid: string }): Promise<void> {
	const call = `channels.history?roomId=${rid}&showThreadMessages=false&count=1000000`;
	const { messages } = await get<{ messages: ServerMessage[] }>(session, call);
	await updateMessages({ rid, update: messages }, getDatabase(session.url));
}

/** Fetches all rooms and writes them with their last messages in one batch. Resolves with the milliseconds it took. */
export async function syncRooms(session: Session): Promise<number> {
	const database = getDatabase(session.url);
	const start = performance.now();
	const [subscriptions, rooms] = await Promise.all([
		get<{ update: ServerSubscription[] }>(session, 'subscriptions.get'),
		get<{ update: ServerRoom[] }>(session, 'rooms.get')
	]);
	const roomsById = new Map(rooms.update.map(room => [room._id, room]));
	await database.write(() =>
		database.batch(
			subscriptions.update.flatMap(subscription => {
				const room = roomsById.get(subscription.rid);
				const message = room?.lastMessage;
				const fields = { ...room, ...subscription };
				return [
					database.get(SUBSCRIPTIONS_TABLE).prepareCreate(row => assign(row, subscription.rid, fields)),
					...(message ? [database.get(MESSAGES_TABLE).prepareCreate(row => assign(row, message._id, message))] : [])
				];
			})
		)
	);
	return performance.now() - start;
}

/** Sends the chosen file, and nothing else. */
export async function sendFile({ url, userId, authToken }: Session, rid: string, input: HTMLInputElement | null) {
	const [file] = input?.files ?? [];
	if (!file) throw new Error('No file was chosen');
	const form = new FormData();
	form.append('file', file);
	const headers = { 'X-User-Id': userId, 'X-Auth-Token': authToken };
	const reply = await fetch(`${url}/api/v1/rooms.media/${rid}`, { method: 'POST', headers, body: form });
	if (!reply.ok) throw new Error(`Error: ${reply.status}`);
}

const columns = new Set([Subscription, Message, MessageRecord].flatMap(({ prototype }) => Object.keys(prototype)));

/** The way in which the database library takes values. */
function assign(row: Model, id: string, fields: object): void {
	row._raw.id = id;
	for (const [name, value] of Object.entries(fields)) {
		if (columns.has(name)) Reflect.set(row, name, value);
	}
}

export async function get<Reply>({ url, userId, authToken }: Session, call: string): Promise<Reply> {
	const reply = await fetch(`${url}/api/v1/${call}`, { headers: { 'X-User-Id': userId, 'X-Auth-Token': authToken } });
	return reply.json();
}
