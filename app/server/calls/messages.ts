/** Calls about messages, threads and slash commands. */
import * as v from 'valibot';
import type { ColumnValues } from '@/database/models/columns';
import {
	attachment,
	type EncryptedContent,
	encryptedContent,
	mentionedChannel,
	node,
	parsedText,
	person
} from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import { type Checked, check, checkOrThrow, line, texts, time, title } from '@/lib/schema';
import { fetchAs, withRecord } from '@/server/httpIdentity';
import type { ServerCalls } from '@/server/serverCalls';
import { store } from '@/store/holder';
import { reply, replyWith } from './reply';
import { roomPath } from './roomTypes';

const text = v.nullish(v.string());
const flag = v.nullish(v.boolean());
const count = v.nullish(v.number());

/** By emoji. */
const sentReactions = v.record(v.string(), v.looseObject({ usernames: texts, names: v.optional(texts) }));

/** By language. */
const sentTranslations = v.record(v.string(), v.string());

/** What the linked page says about itself, under the names of the different conventions for it. */
const sentUrl = v.looseObject({
	url: v.string(),
	meta: v.optional(
		v.looseObject({
			ogTitle: v.optional(v.string()),
			twitterTitle: v.optional(v.string()),
			title: v.optional(v.string()),
			pageTitle: v.optional(v.string()),
			oembedTitle: v.optional(v.string()),
			ogDescription: v.optional(v.string()),
			twitterDescription: v.optional(v.string()),
			description: v.optional(v.string()),
			oembedAuthorName: v.optional(v.string()),
			ogImage: v.optional(v.string()),
			twitterImage: v.optional(v.string()),
			oembedThumbnailUrl: v.optional(v.string())
		})
	),
	ignoreParse: v.optional(v.boolean())
});

export interface SentUrl extends Checked<typeof sentUrl> {}

/** Without a line in `serverMessage` such a column would be filled with whatever comes. */
type SentColumn = Exclude<keyof ColumnValues<Message>, 'status' | 'autoTranslate' | 'parseUrls'>;

/** A message as the workspace sends it. */
export const serverMessage = v.looseObject({
	_id: v.string(),
	rid: v.string(),
	msg: text,
	/** What kind of system message it is. */
	t: v.optional(v.string()),
	ts: v.optional(time),
	u: v.optional(person),
	/** The first message of the thread in which this one is a reply. */
	tmid: v.optional(v.string()),
	/** On the first message of a thread: when the last reply came. */
	tlm: v.nullish(time),
	_updatedAt: v.optional(time),
	alias: v.nullish(line),
	avatar: text,
	emoji: text,
	role: text,
	drid: text,
	tmsg: v.nullish(title),
	comment: text,
	e2e: text,
	groupable: flag,
	pinned: flag,
	tshow: flag,
	unread: flag,
	/** Who has starred it, as far as the user may know. */
	starred: v.nullish(v.union([v.boolean(), v.array(v.unknown())])),
	dcount: count,
	tcount: count,
	dlm: v.nullish(time),
	replies: v.nullish(texts),
	mentions: v.nullish(v.array(person)),
	channels: v.nullish(v.array(mentionedChannel)),
	editedAt: v.nullish(time),
	editedBy: v.nullish(v.partial(person)),
	attachments: v.nullish(v.array(attachment)),
	reactions: v.nullish(sentReactions),
	translations: v.nullish(sentTranslations),
	urls: v.nullish(v.array(sentUrl)),
	blocks: v.nullish(v.array(node)),
	md: v.nullish(parsedText),
	content: v.nullish(encryptedContent)
} satisfies v.ObjectEntries & Record<SentColumn, unknown>);

export interface ServerMessage extends Checked<typeof serverMessage> {}

/** For pages whose length counts: one that is shorter than asked for is the last, which mustn't depend on a wrong message. */
export const checkMessages = (sent: readonly unknown[], source: string): readonly ServerMessage[] =>
	checkOrThrow(v.array(serverMessage), sent, source);

const messagesReply = replyWith({
	messages: v.optional(v.array(serverMessage)),
	total: v.optional(v.number())
});

export interface MessagesQuery {
	readonly roomId: string;
	readonly type: string;
	readonly offset: number;
	readonly starredIds?: readonly string[];
	readonly mentionIds?: readonly string[];
	readonly pinned?: boolean;
}

export const roomFile = v.looseObject({
	rid: v.optional(v.string()),
	_id: v.string(),
	name: v.optional(v.string()),
	/** "image/png". */
	type: v.optional(v.string()),
	url: v.optional(v.string()),
	description: v.optional(v.string()),
	size: v.optional(v.number()),
	user: v.optional(person),
	ts: v.optional(time),
	uploadedAt: v.optional(time),
	/** What only the members of an encrypted room can read of it. */
	content: v.nullish(encryptedContent)
});

export interface RoomFile extends Checked<typeof roomFile> {}

const filesReply = replyWith({ files: v.optional(v.array(roomFile)), total: v.optional(v.number()) });

/** That somebody has read a message, and when. Of those who have been deleted since nothing else is told. */
const readReceipt = v.looseObject({ ts: time, user: v.optional(v.partial(person)) });

const receiptsReply = replyWith({ receipts: v.optional(v.array(readReceipt)) });

interface MediaDescription {
	readonly description?: string;
	readonly filename?: string;
	readonly msg?: string;
}

/** One of the results that a command offers before it runs. */
const previewItem = v.looseObject({ id: v.string(), type: v.string(), value: v.string() });

export type PreviewItem = Checked<typeof previewItem>;

/** What is left of a deleted record. */
export const identified = v.looseObject({ _id: v.string() });

const refusal = v.looseObject({ error: v.optional(v.string()), message: v.optional(v.string()) });

export async function getMessages(
	{ roomId, type, offset, starredIds, mentionIds, pinned }: MessagesQuery,
	workspace: ServerCalls
) {
	const query = { roomId, offset, sort: { ts: -1 } };
	const filters = workspace.isAtLeast('7.0.0')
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
	return workspace.get(roomPath(type, 'messages'), { ...query, ...filters }, messagesReply);
}

export const getPinnedMessages = (
	query: { readonly roomId: string; readonly offset: number; readonly count: number },
	workspace: ServerCalls
) => workspace.get('chat.getPinnedMessages', query, messagesReply);

export const getFiles = async (roomId: string, type: string, offset: number, workspace: ServerCalls) =>
	workspace.get(roomPath(type, 'files'), { roomId, offset, sort: { uploadedAt: -1 } }, filesReply);

export const getSingleMessage = (msgId: string, workspace: ServerCalls) =>
	workspace.get('chat.getMessage', { msgId }, replyWith({ message: v.optional(serverMessage) }));

export const getReadReceipts = (messageId: string, workspace: ServerCalls) =>
	workspace.get('chat.getMessageReadReceipts', { messageId }, receiptsReply);

export const searchMessages = (
	roomId: string,
	searchText: string,
	count: number,
	offset: number,
	workspace: ServerCalls
) => workspace.get('chat.search', { roomId, searchText, count, offset }, messagesReply);

export const postMessage = (roomId: string, text: string, workspace: ServerCalls) =>
	workspace.post('chat.postMessage', { roomId, text });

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
		readonly msg?: string | null;
		readonly content?: EncryptedContent;
	},
	workspace: Pick<ServerCalls, 'post'>
) => workspace.post('chat.update', { roomId: rid, msgId: id, ...(content ? { content } : { text: msg ?? '' }) });

export async function editMediaMessage(rid: string, fileId: string, { description, filename, msg }: MediaDescription) {
	const { server, login } = store.getState();
	const question = withRecord({ description, filename, msg: msg ?? '' });
	return fetchAs(login.user, `${server.server}/api/v1/rooms.mediaConfirm/${rid}/${fileId}`, question, readConfirmation);
}

async function readConfirmation(response: Response) {
	if (response.ok) return checkOrThrow(reply, await response.json(), 'rooms.mediaConfirm');
	const answer: unknown = await response.json().catch(() => null);
	const { error, message } = check(refusal, answer, 'rooms.mediaConfirm') ?? {};
	const reason = error || message || `${response.status} ${response.statusText}`;
	throw new Error(`Failed to edit media message: ${reason}`);
}

export const deleteMessage = (msgId: string, roomId: string, workspace: Pick<ServerCalls, 'post'>) =>
	workspace.post('chat.delete', { msgId, roomId });

/** Without a word of what is wanted the workspace only toggles, and two devices pressed at once would undo each other. */
export const setReaction = (
	emoji: string,
	messageId: string,
	shouldReact: boolean,
	workspace: Pick<ServerCalls, 'post'>
) => workspace.post('chat.react', { emoji, messageId, shouldReact }, undefined, { isRepeatable: true });

/** `starred` is what the message is now. */
export const toggleStarMessage = (
	messageId: string,
	starred: boolean | null | undefined,
	workspace: Pick<ServerCalls, 'post'>
) =>
	workspace.post(starred ? 'chat.unStarMessage' : 'chat.starMessage', { messageId }, undefined, { isRepeatable: true });

/** `pinned` is what the message is now. */
export const togglePinMessage = (messageId: string, pinned: boolean | null | undefined, workspace: ServerCalls) =>
	workspace.post(pinned ? 'chat.unPinMessage' : 'chat.pinMessage', { messageId });

export const toggleFollowMessage = (mid: string, follow: boolean, workspace: ServerCalls) =>
	workspace.post(follow ? 'chat.followMessage' : 'chat.unfollowMessage', { mid });

export const markAsUnread = ({ messageId }: { readonly messageId: string }, workspace: Pick<ServerCalls, 'post'>) =>
	workspace.post('subscriptions.unread', { firstUnreadMessage: { _id: messageId } });

export const reportMessage = (messageId: string, workspace: ServerCalls) =>
	workspace.post('chat.reportMessage', { messageId, description: 'Message reported by user' });

interface ThreadsQuery {
	readonly rid: string;
	readonly count: number;
	readonly offset: number;
	readonly text?: string;
}

/** The first messages of the room's threads, the latest reply first. */
export const getThreadsList = ({ rid, count, offset, text }: ThreadsQuery, workspace: ServerCalls) =>
	workspace.get(
		'chat.getThreadsList',
		{ rid, count, offset, ...(text && { text }) },
		replyWith({
			threads: v.optional(v.array(serverMessage)),
			count: v.optional(v.number()),
			total: v.optional(v.number())
		})
	);

export const getSyncThreadsList = (
	query: { readonly rid: string; readonly updatedSince: string },
	workspace: ServerCalls
) =>
	workspace.get(
		'chat.syncThreadsList',
		query,
		replyWith({
			threads: v.optional(v.looseObject({ update: v.array(serverMessage), remove: v.array(identified) }))
		})
	);

export const readThreads = async (tmid: string, workspace: ServerCalls): Promise<unknown> =>
	workspace.isAtLeast('3.4.0') ? workspace.methodCallWrapper('readThreads', tmid) : undefined;

/** With a thread's id the notice shows in that thread. */
export function emitTyping(
	rid: string,
	isTyping: boolean,
	extra: { readonly tmid?: string } | undefined,
	workspace: ServerCalls
) {
	const { settings, user } = workspace;
	const name = settings.UI_Use_Real_Name ? user.name : user.username;
	return workspace.isAtLeast('4.0.0')
		? workspace.methodCall(
				'stream-notify-room',
				`${rid}/user-activity`,
				name,
				isTyping ? ['user-typing'] : [],
				extra ?? {}
			)
		: workspace.methodCall('stream-notify-room', `${rid}/typing`, name, isTyping);
}

export const runSlashCommand = (
	command: string,
	roomId: string,
	params: string,
	triggerId: string | undefined,
	tmid: string | undefined,
	workspace: ServerCalls
) => workspace.post('commands.run', { command, roomId, params, triggerId, ...(tmid && { tmid }) });

export const getCommandPreview = (command: string, roomId: string, params: string, workspace: ServerCalls) =>
	workspace.get(
		'commands.preview',
		{ command, roomId, params },
		replyWith({ preview: v.optional(v.looseObject({ items: v.optional(v.array(previewItem)) })) })
	);

export const executeCommandPreview = (
	command: string,
	params: string,
	roomId: string,
	previewItem: PreviewItem,
	triggerId: string | undefined,
	tmid: string | undefined,
	workspace: ServerCalls
) => workspace.post('commands.preview', { command, params, roomId, previewItem, triggerId, tmid });
