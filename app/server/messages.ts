/** Calls about messages, threads and slash commands. They catch nothing: whoever calls knows what to say. */
import type { EncryptedContent, Person } from '@/database/models/values';
import { store } from '@/store/holder';
import fetchWithHeaders, { loginHeaders } from './httpIdentity';
import { isServerAtLeast } from './isServerAtLeast';
import type { Reply, ServerTime } from './reply';
import { roomPath } from './roomTypes';
import type { ServerCalls } from './serverCalls';
import { Sdk } from './service';

/** A message as the workspace sends it. */
export interface ServerMessage {
	readonly _id: string;
	readonly rid: string;
	readonly msg?: string;
	/** What kind of system message it is. */
	readonly t?: string;
	readonly ts?: ServerTime;
	readonly u?: Person;
	/** The first message of the thread in which this one is a reply. */
	readonly tmid?: string;
	/** On the first message of a thread: when the last reply came. */
	readonly tlm?: ServerTime | null;
	readonly _updatedAt?: ServerTime;
	/**
	 * Fields that aren't listed are still let through, typed as unknown, so a reader has to narrow
	 * them before use.
	 */
	readonly [field: string]: unknown;
}

type MessagesReply = Reply & { messages: ServerMessage[]; total: number };

/**
 * The filters are independent of each other and can be combined. An empty list of ids filters
 * nothing, just like one that is left out.
 */
export interface MessagesQuery {
	readonly roomId: string;
	readonly type: string;
	readonly offset: number;
	readonly starredIds?: readonly string[];
	readonly mentionIds?: readonly string[];
	readonly pinned?: boolean;
}

interface RoomFile {
	readonly _id: string;
	readonly name?: string;
	readonly type?: string;
	readonly [field: string]: unknown;
}

interface ReadReceipt {
	readonly _id: string;
	readonly ts: ServerTime;
	readonly user: Person;
}

interface MediaDescription {
	readonly description?: string;
	readonly filename?: string;
	readonly msg?: string;
}

/** One of the results that a command offers before it runs. */
export interface PreviewItem {
	readonly id: string;
	readonly type: string;
	readonly value: string;
}

/**
 * Newest messages come first. As the function is async, an error thrown while the path is put
 * together also reaches the caller as a rejection.
 */
export async function getMessages({ roomId, type, offset, starredIds, mentionIds, pinned }: MessagesQuery) {
	const query = { roomId, offset, sort: { ts: -1 } };
	// From 7.0.0 on each filter is a parameter of its own, before that they sit together in a
	// database-style `query`. For the mentions 'a' and 'b' the first form sends `mentionIds:
	// 'a,b'`, the second `query: { 'mentions._id': { $in: ['a', 'b'] } }`. Without any filter the
	// older form still sends an empty `query`.
	const filters = isServerAtLeast('7.0.0')
		? {
				...(mentionIds?.length && { mentionIds: mentionIds.join(',') }),
				...(starredIds?.length && { starredIds: starredIds.join(',') }),
				...(pinned && { pinned })
			}
		: {
				query: {
					...(mentionIds?.length && { 'mentions._id': { $in: mentionIds } }),
					...(starredIds?.length && { 'starred._id': { $in: starredIds } }),
					...(pinned && { pinned: true })
				}
			};
	return Sdk.get<MessagesReply>(roomPath(type, 'messages'), { ...query, ...filters });
}

export const getPinnedMessages = (query: {
	readonly roomId: string;
	readonly offset: number;
	readonly count: number;
}) => Sdk.get<MessagesReply>('chat.getPinnedMessages', query);

/**
 * The latest upload comes first, sorted by `uploadedAt` and not by the `ts` that messages are
 * sorted by.
 */
export const getFiles = async (roomId: string, type: string, offset: number) =>
	Sdk.get<Reply & { files: RoomFile[] }>(roomPath(type, 'files'), { roomId, offset, sort: { uploadedAt: -1 } });

export const getSingleMessage = (msgId: string, workspace: ServerCalls = Sdk) =>
	workspace.get<Reply & { message: ServerMessage }>('chat.getMessage', { msgId });

export const getReadReceipts = (messageId: string) =>
	Sdk.get<Reply & { receipts: ReadReceipt[] }>('chat.getMessageReadReceipts', { messageId });

export const searchMessages = (roomId: string, searchText: string, count: number, offset: number) =>
	Sdk.get<Reply & { messages: ServerMessage[] }>('chat.search', { roomId, searchText, count, offset });

export const postMessage = (roomId: string, text: string) => Sdk.post<Reply>('chat.postMessage', { roomId, text });

/** Takes what encryption has made of the new text: the text itself or its encrypted form. */
export const updateMessage = (
	{
		id,
		rid,
		msg,
		content
	}: {
		readonly id: string;
		readonly rid: string;
		/**
		 * Null or undefined goes out as an empty text, unless `content` is given.
		 */
		readonly msg?: string | null;
		/**
		 * Wins over `msg`: once it is set, no plain text is sent along.
		 */
		readonly content?: EncryptedContent;
	},
	workspace: ServerCalls = Sdk
) => workspace.post<Reply>('chat.update', { roomId: rid, msgId: id, ...(content ? { content } : { text: msg ?? '' }) });

/**
 * Goes past `Sdk`, so it builds the address, the login headers and the error itself.
 * `JSON.stringify` drops an undefined description or filename from the body, while `msg` is always
 * in it, if need be as an empty text.
 */
export async function editMediaMessage(rid: string, fileId: string, { description, filename, msg }: MediaDescription) {
	const { server } = store.getState().server;
	const response = await fetchWithHeaders(`${server}/api/v1/rooms.mediaConfirm/${rid}/${fileId}`, {
		method: 'POST',
		headers: { 'Content-Type': 'application/json', ...loginHeaders() },
		body: JSON.stringify({ description, filename, msg: msg ?? '' })
	});
	if (response.ok) return (await response.json()) as Reply;
	// The body of a refusal may be no JSON at all, for instance a proxy's page. It then counts as
	// null, which the cast doesn't show, so the next line needs its `?.`.
	const refusal = (await response.json().catch(() => null)) as { readonly error?: string; readonly message?: string };
	// `||` also passes over empty texts. A 502 with an HTML page ends up as "502 Bad Gateway",
	// while `{ error: '', message: 'No' }` gives "No".
	const reason = refusal?.error || refusal?.message || `${response.status} ${response.statusText}`;
	throw new Error(`Failed to edit media message: ${reason}`);
}

export const deleteMessage = (msgId: string, roomId: string) => Sdk.post<Reply>('chat.delete', { msgId, roomId });

export const setReaction = (emoji: string, messageId: string) => Sdk.post<Reply>('chat.react', { emoji, messageId });

/** `starred` is what the message is now. */
export const toggleStarMessage = (messageId: string, starred?: boolean | null) =>
	Sdk.post<Reply>(starred ? 'chat.unStarMessage' : 'chat.starMessage', { messageId });

/** `pinned` is what the message is now. */
export const togglePinMessage = (messageId: string, pinned?: boolean | null) =>
	Sdk.post<Reply>(pinned ? 'chat.unPinMessage' : 'chat.pinMessage', { messageId });

/**
 * Unlike `starred` and `pinned` above, `follow` is what the user wants, not what the message is
 * now.
 */
export const toggleFollowMessage = (mid: string, follow: boolean) =>
	Sdk.post<Reply>(follow ? 'chat.followMessage' : 'chat.unfollowMessage', { mid });

/**
 * Everything from this message on is meant, so the id goes out as `firstUnreadMessage`.
 * `toggleReadStatus` posts a room's id to the same endpoint instead.
 */
export const markAsUnread = ({ messageId }: { readonly messageId: string }) =>
	Sdk.post<Reply>('subscriptions.unread', { firstUnreadMessage: { _id: messageId } });

export const reportMessage = (messageId: string) =>
	Sdk.post<Reply>('chat.reportMessage', { messageId, description: 'Message reported by user' });

export const getThreadsList = ({
	rid,
	count,
	offset,
	text
}: {
	readonly rid: string;
	readonly count: number;
	readonly offset: number;
	/**
	 * An empty text is left out like an undefined one, so the list then isn't searched.
	 */
	readonly text?: string;
}) =>
	Sdk.get<Reply & { threads: ServerMessage[] }>('chat.getThreadsList', { rid, count, offset, ...(text && { text }) });

export const getSyncThreadsList = (query: { readonly rid: string; readonly updatedSince: string }) =>
	Sdk.get<Reply & { threads: { update: ServerMessage[]; remove: ServerMessage[] } }>('chat.syncThreadsList', query);

/**
 * Below 3.4.0 nothing is asked, and the promise resolves with undefined.
 */
export const readThreads = async (tmid: string): Promise<unknown> =>
	isServerAtLeast('3.4.0') ? Sdk.methodCallWrapper('readThreads', tmid) : undefined;

/** With a thread's id the notice shows in that thread. */
export function emitTyping(rid: string, isTyping = true, extra: { readonly tmid?: string } = {}) {
	// Reads the store at each call, so a changed name or setting counts from the next notice on.
	const { settings, login } = store.getState();
	const name = settings.UI_Use_Real_Name ? login.user.name : login.user.username;
	// From 4.0.0 on the notice lists what the user is doing, and an empty list says that they have
	// stopped. Older workspaces get a plain boolean under another event name. `extra` isn't sent
	// to them, so a thread's id has no effect there.
	return isServerAtLeast('4.0.0')
		? Sdk.methodCall('stream-notify-room', `${rid}/user-activity`, name, isTyping ? ['user-typing'] : [], extra)
		: Sdk.methodCall('stream-notify-room', `${rid}/typing`, name, isTyping);
}

export const runSlashCommand = (
	command: string,
	roomId: string,
	params: string,
	triggerId?: string,
	tmid?: string,
	workspace: ServerCalls = Sdk
) => workspace.post<Reply>('commands.run', { command, roomId, params, triggerId, ...(tmid && { tmid }) });

/**
 * Only asks what the command offers. `items` can be absent, and the chosen one goes back through
 * `executeCommandPreview`, which posts to the same endpoint.
 */
export const getCommandPreview = (command: string, roomId: string, params: string) =>
	Sdk.get<Reply & { preview: { items?: PreviewItem[] } }>('commands.preview', { command, roomId, params });

/**
 * Here `params` comes before `roomId`, the other way round than in `getCommandPreview`. Both are
 * strings, so the compiler doesn't notice when they are swapped.
 */
export const executeCommandPreview = (
	command: string,
	params: string,
	roomId: string,
	previewItem: PreviewItem,
	triggerId?: string,
	tmid?: string
) => Sdk.post<Reply>('commands.preview', { command, params, roomId, previewItem, triggerId, tmid });
