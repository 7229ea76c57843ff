/**
 * Files on their way to a workspace. They travel as forms, which the client of the session doesn't send, so each request
 * bears the login itself and reaches its workspace even after the user has selected another one.
 */
import * as v from 'valibot';
import { lastMessage } from '@/database/models/values';
import { type Checked, check, checkOrThrow, time } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import type { Transfer } from '@/platform/files/fileTypes';
import { uploadFile } from '@/platform/files/transfer';
import { fetchAs, loginHeaders, withRecord } from '@/server/httpIdentity';
import { Silence } from '@/server/sdk/answerLimit';
import type { Question } from '@/server/sdk/ask';
import { requestHeaders } from '@/server/sdk/settings';
import type { LoginUser } from '@/store/types';
import { reply, replyWith } from './reply';

/** Where a file goes, and as whom. */
export interface Receiver {
	readonly server: string;
	readonly user: Partial<LoginUser>;
}

export interface FileToPost extends Transfer {
	readonly uri: string;
	/** The name that the others see. */
	readonly name: string;
	readonly type: string;
	/** What else the form says. Fields without a text are left out. */
	readonly fields?: Readonly<Record<string, string | null | undefined>>;
}

const messageReply = replyWith({ message: v.optional(v.looseObject({ _id: v.string() })) });

/** The only call before 6.10.0: the file comes with its message, whose id it resolves with. */
export async function postFileMessage(to: Receiver, rid: string, file: FileToPost): Promise<string | undefined> {
	return checkOrThrow(messageReply, await postFile(to, `rooms.upload/${rid}`, 'file', file), 'rooms.upload').message
		?._id;
}

const mediaReply = replyWith({ file: v.looseObject({ _id: v.string(), url: v.optional(v.string()) }) });

/** Brings the file to the workspace. Nobody sees it before it is confirmed. */
export async function postMedia(to: Receiver, rid: string, file: FileToPost): Promise<{ _id: string; url?: string }> {
	return checkOrThrow(mediaReply, await postFile(to, `rooms.media/${rid}`, 'file', file), 'rooms.media').file;
}

/** Puts an uploaded file into the room, with its message, whose id it resolves with. */
export async function confirmMedia(
	to: Receiver,
	{ rid, fileId, signal, ...message }: { rid: string; fileId: string; signal: AbortSignal; [field: string]: unknown }
): Promise<string | undefined> {
	const answer = await askAs(to, `rooms.mediaConfirm/${rid}/${fileId}`, { ...withRecord(message), signal });
	return check(messageReply, answer, 'rooms.mediaConfirm')?.message?._id;
}

const roomReply = replyWith({
	room: v.looseObject({
		encrypted: v.nullish(v.boolean()),
		lm: v.nullish(time),
		lastMessage: v.fallback(v.nullish(lastMessage), null)
	})
});

export async function askAboutRoom(to: Receiver, rid: string): Promise<Checked<typeof roomReply>['room']> {
	// A message that waits for this has to get through in time, too.
	const answer = await askAs(to, `rooms.info?roomId=${encodeURIComponent(rid)}`, { silence: Silence.URGENT });
	return checkOrThrow(roomReply, answer, 'rooms.info').room;
}

/** What decides how a file or a message may leave for the room. Rejects when the workspace doesn't tell. */
export const askWhetherEncrypted = async (to: Receiver, rid: string): Promise<boolean> =>
	!!(await askAboutRoom(to, rid)).encrypted;

/** A call for somebody whose session isn't in use any more. */
export const postAside = (to: Receiver, endpoint: string, body: object, silence?: number): Promise<unknown> =>
	askAs(to, endpoint, { ...withRecord(body), silence });

export const askAs = ({ server, user }: Receiver, endpoint: string, question: Question = {}): Promise<unknown> =>
	fetchAs(user, `${server}/api/v1/${endpoint}`, question, async response =>
		accepted(response.status, await response.text())
	);

/** Sends a local picture as the signed-in user's avatar, and resolves with the workspace's answer. */
export const uploadUserAvatarMultipart = (to: Receiver, uri: string, type: string, name: string): Promise<unknown> =>
	postFile(to, 'users.setAvatar', 'image', { uri, type, name });

async function postFile(
	{ server, user }: Receiver,
	endpoint: string,
	field: string,
	{ uri, name, type, fields = {}, onProgress, signal }: FileToPost
): Promise<unknown> {
	const url = `${server}/api/v1/${endpoint}`;
	const { status, body } = await uploadFile({
		url,
		headers: { ...requestHeaders(url), ...loginHeaders(user), 'Content-Type': 'multipart/form-data' },
		file: { uri, name, type, field },
		fields: Object.fromEntries(Object.entries(fields).flatMap(([key, text]) => (text ? [[key, text]] : []))),
		onProgress,
		signal
	});
	return accepted(status, body);
}

/** The workspace's answer. A refusal, which may come with the status of a success, rejects with what it says. */
function accepted(status: number, body: string): unknown {
	const data = parseJson(body);
	const { success } = check(reply, data, 'upload') ?? { success: false };
	if (status < 200 || status >= 400 || success === false) {
		// It may come from a proxy, with a page of its own.
		const refusal = status === 413 ? { error: 'error-file-too-large' } : data;
		throw Object.assign(new Error(`Error: ${status}`), { status, data: refusal });
	}
	return data;
}
