import { Api, type Params } from './restClient';

const userFields = { name: 1, username: 1, status: 1, type: 1 };

interface User {
	readonly _id: string;
	readonly username: string;
	readonly [field: string]: unknown;
}

/** Ready-made requests for unattended clients. */
export class ApiCorvaneChat extends Api {
	get users() {
		const list = async (params: Params) => (await this.read<{ users: User[] }>('users.list', params)).users;
		const all = (fields: Params = userFields) => list({ fields });
		const online = (fields: Params = userFields) => list({ fields, query: { status: { $ne: 'offline' } } });
		return {
			all,
			allNames: async () => (await all({ username: 1 })).map(user => user.username),
			allIDs: async () => (await all({ _id: 1 })).map(user => user._id),
			online,
			onlineNames: async () => (await online({ username: 1 })).map(user => user.username),
			onlineIds: async () => (await online({ _id: 1 })).map(user => user._id),
			info: async (username: string) => (await this.read<{ user: User }>('users.info', { username })).user
		};
	}

	get rooms() {
		return { info: ({ rid }: { readonly rid: string }) => this.get('rooms.info', { rid }) };
	}

	joinRoom({ rid }: { readonly rid: string }): Promise<unknown> {
		return this.post('channels.join', { roomId: rid });
	}

	async info(): Promise<unknown> {
		return (await this.read<{ info: unknown }>('info')).info;
	}

	async sendMessage(content: string | object, rid: string): Promise<unknown> {
		const reply = await this.post('chat.sendMessage', { message: this.prepareMessage(content, rid) });
		return (reply as { message: unknown }).message;
	}

	getRoomIdByNameOrId(name: string): Promise<unknown> {
		return this.get('chat.getRoomIdByNameOrId', { name });
	}

	async getRoomName(rid: string): Promise<string> {
		return (await this.read<{ name: string }>('chat.getRoomNameById', { rid })).name;
	}

	getRoomNameById(rid: string): Promise<string> {
		return this.getRoomName(rid);
	}

	getRoomId(name: string): Promise<unknown> {
		return this.get('chat.find', { name });
	}

	async createDirectMessage(username: string): Promise<unknown> {
		return ((await this.post('im.create', { username })) as { room: unknown }).room;
	}

	editMessage({ rid, _id, msg }: { readonly rid: string; readonly _id: string; readonly msg: string }) {
		return this.post('chat.update', { roomId: rid, msgId: _id, text: msg });
	}

	setReaction(emoji: string, messageId: string): Promise<unknown> {
		return this.post('chat.react', { emoji, messageId });
	}

	async loadHistory(roomId: string, lastUpdate: Date): Promise<unknown> {
		const params = { roomId, lastUpdate: lastUpdate.toISOString() };
		return (await this.read<{ result: unknown }>('chat.syncMessages', params)).result;
	}

	async leaveRoom(rid: string): Promise<string> {
		await this.post('rooms.leave', { rid });
		return rid;
	}

	async channelInfo(query: Params): Promise<unknown> {
		return (await this.read<{ channel: unknown }>('channels.info', query)).channel;
	}

	async privateInfo(query: Params): Promise<unknown> {
		return (await this.read<{ group: unknown }>('groups.info', query)).group;
	}

	private async read<Reply>(endpoint: string, params?: Params): Promise<Reply> {
		return (await this.get(endpoint, params)) as Reply;
	}
}
