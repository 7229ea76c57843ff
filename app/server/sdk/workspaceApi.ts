/*
 * Gives names to REST calls of a workspace and takes the useful part out of their replies. Most of
 * the reading goes through `read`, which checks the fields that a method relies on before the
 * method picks one. Calls that post check the reply themselves where they need a part of it, and
 * the rest hand on the whole reply of `get` or `post`, unchecked here.
 */
import * as v from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { Api, type Params } from './restClient';

/**
 * Asked for when the caller names no fields. A caller's own set replaces this one and isn't added
 * to it.
 */
const userFields = { name: 1, username: 1, status: 1, type: 1 };

/**
 * Loose, so that other fields that were asked for, such as `status`, stay on the user, though
 * unchecked.
 */
const user = v.looseObject({ _id: v.string(), username: v.string() });

/** Ready-made requests for unattended clients. */
export class ApiCorvaneChat extends Api {
	/**
	 * Each access builds the functions anew. They are arrow functions, so one can be taken out and
	 * passed on without losing `this`.
	 */
	get users() {
		const list = async (params: Params) => (await this.read('users.list', params, { users: v.array(user) })).users;
		const all = (fields: Params = userFields) => list({ fields });
		// Everybody who isn't offline, so a user who is `away` counts as well.
		const online = (fields: Params = userFields) => list({ fields, query: { status: { $ne: 'offline' } } });
		return {
			all,
			allNames: async () => (await all({ username: 1 })).map(user => user.username),
			allIDs: async () => (await all({ _id: 1 })).map(user => user._id),
			online,
			onlineNames: async () => (await online({ username: 1 })).map(user => user.username),
			onlineIds: async () => (await online({ _id: 1 })).map(user => user._id),
			info: async (username: string) => (await this.read('users.info', { username }, { user })).user
		};
	}

	get rooms() {
		return { info: ({ rid }: { readonly rid: string }) => this.get('rooms.info', { roomId: rid }) };
	}

	joinRoom({ rid }: { readonly rid: string }): Promise<unknown> {
		return this.post('channels.join', { roomId: rid });
	}

	async info(): Promise<unknown> {
		return (await this.read('info', {}, { info: v.unknown() })).info;
	}

	async sendMessage(content: string | object, rid: string): Promise<unknown> {
		const reply = await this.post('chat.sendMessage', { message: this.prepareMessage(content, rid) });
		return checkOrThrow(v.looseObject({ message: v.unknown() }), reply, 'chat.sendMessage').message;
	}

	/**
	 * Gives the whole reply, not the id alone; `getRoomId` does the same with its own endpoint.
	 */
	getRoomIdByNameOrId(name: string): Promise<unknown> {
		return this.get('chat.getRoomIdByNameOrId', { name });
	}

	async getRoomName(rid: string): Promise<string> {
		return (await this.read('chat.getRoomNameById', { rid }, { name: v.string() })).name;
	}

	getRoomNameById(rid: string): Promise<string> {
		return this.getRoomName(rid);
	}

	getRoomId(name: string): Promise<unknown> {
		return this.get('chat.find', { name });
	}

	async createDirectMessage(username: string): Promise<unknown> {
		const reply = await this.post('im.create', { username });
		return checkOrThrow(v.looseObject({ room: v.unknown() }), reply, 'im.create').room;
	}

	editMessage({ rid, _id, msg }: { readonly rid: string; readonly _id: string; readonly msg: string }) {
		return this.post('chat.update', { roomId: rid, msgId: _id, text: msg });
	}

	setReaction(emoji: string, messageId: string): Promise<unknown> {
		return this.post('chat.react', { emoji, messageId });
	}

	async loadHistory(roomId: string, lastUpdate: Date): Promise<unknown> {
		// `toISOString` throws for an invalid date, so in that case no request goes out.
		const params = { roomId, lastUpdate: lastUpdate.toISOString() };
		return (await this.read('chat.syncMessages', params, { result: v.unknown() })).result;
	}

	/**
	 * Hands back the id it was given, and only after the workspace has taken the request; a
	 * failure rejects instead.
	 */
	async leaveRoom(rid: string): Promise<string> {
		await this.post('rooms.leave', { rid });
		return rid;
	}

	async channelInfo(query: Params): Promise<unknown> {
		return (await this.read('channels.info', query, { channel: v.unknown() })).channel;
	}

	async privateInfo(query: Params): Promise<unknown> {
		return (await this.read('groups.info', query, { group: v.unknown() })).group;
	}

	/**
	 * The type of the answer follows from `fields`: with `{ name: v.string() }` the caller gets a
	 * `name` that is a string. Other fields of the reply pass unchecked, and the endpoint goes
	 * along to name the call in an error.
	 */
	private async read<Fields extends v.ObjectEntries>(
		endpoint: string,
		params: Params,
		fields: Fields
	): Promise<Checked<v.LooseObjectSchema<Fields, undefined>>> {
		return checkOrThrow(v.looseObject(fields), await this.get(endpoint, params), endpoint);
	}
}
