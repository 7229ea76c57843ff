import { type Model, Q } from '@nozbe/watermelondb';
import { getDatabase } from '@/database/manager';
import { Message } from '@/database/models/workspace/Message';
import { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { Subscription } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { ServerMessage } from '@/server/calls/messages';
import type { ServerRoom, ServerSubscription } from '@/server/calls/rooms';
import { MESSAGE_TYPE_ANY_LOAD } from '@/services/messages/history/loaderRows';
import { updateMessages } from '@/services/messages/updateMessages';

export interface Session {
	/** Of the workspace. */
	readonly url: string;
	readonly userId: string;
	readonly authToken: string;
}

interface RoomToStore {
	readonly session: Session;
	readonly rid: string;
	/** A channel, or the rooms that are called groups. */
	readonly kind?: string;
}

/** Stores a room's whole history, as the client would do page by page. */
export async function storeHistory({ session, rid, kind = 'channels' }: RoomToStore): Promise<void> {
	const call = `${kind}.history?roomId=${rid}&showThreadMessages=false&count=1000000`;
	const { messages } = await get<{ messages: ServerMessage[] }>(session, call);
	const database = getDatabase(session.url);
	// Where the client has loaded a part, a row of its own stands for the rest.
	const loaders = await database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), Q.where('t', Q.oneOf([...MESSAGE_TYPE_ANY_LOAD])))
		.fetch();
	await database.write(() => database.batch(loaders.map(row => row.prepareDestroyPermanently())));
	await updateMessages({ rid, update: messages }, database);
}

/** Takes back what the client has decrypted. */
export async function lockRoom({ url, rid }: { url: string; rid: string }): Promise<void> {
	const database = getDatabase(url);
	const rows = await database.get(MESSAGES_TABLE).query(Q.where('rid', rid)).fetch();
	const lock = (row: Message) => row.prepareUpdate(() => Object.assign(row, { e2e: 'pending', msg: '' }));
	await database.write(() => database.batch(rows.map(lock)));
}

/** Decrypts a room's stored messages, and nothing else. Resolves with the milliseconds it took. */
export async function decryptRoom({ url, rid, key }: { url: string; rid: string; key: string }): Promise<number> {
	const rows = await getDatabase(url).get(MESSAGES_TABLE).query(Q.where('rid', rid)).fetch();
	const contents = rows.flatMap(({ content }) => content ?? []);
	const start = performance.now();
	const imported = await crypto.subtle.importKey('raw', bytesOf(key), 'AES-GCM', false, ['decrypt']);
	const records = contents.map(async ({ iv, ciphertext }) => {
		const algorithm = { name: 'AES-GCM', iv: bytesOf(String(iv)) };
		const text = await crypto.subtle.decrypt(algorithm, imported, bytesOf(ciphertext));
		return JSON.parse(new TextDecoder().decode(text));
	});
	await Promise.all(records);
	return performance.now() - start;
}

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0));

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
