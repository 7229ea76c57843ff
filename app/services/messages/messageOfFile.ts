import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import type { Attachment } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import { sanitizeLikeString } from '@/database/nameSearch';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { toTime } from '@/lib/time';
import { type RoomFile, serverMessage } from '@/server/calls/messages';
import { replyWith } from '@/server/calls/reply';
import { roomPath } from '@/server/calls/roomTypes';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { receiveMessages } from './updateMessages';

/** A message follows its file at once, but the two have been given their times one after the other. */
const LONGEST_DELAY = 60_000;

const PAGE_SIZE = 100;

/** A file of which the workspace has told no id: who has sent it under which name, and since when it can be there. */
export interface SentFile {
	readonly name: string;
	readonly size?: number;
	readonly author: string;
	/** In milliseconds. */
	readonly since: number;
}

interface Candidate {
	readonly attachments?: readonly Attachment[] | null;
	readonly u?: { readonly _id?: string } | null;
	readonly ts?: Date | string | number;
}

const bringsFile =
	(file: string | SentFile) =>
	({ attachments, u, ts }: Candidate): boolean => {
		if (typeof file !== 'string' && (u?._id !== file.author || !ts || toTime(ts) < file.since)) return false;
		return !!attachments?.some(typeof file === 'string' ? linksTo(file) : showsAll(file));
	};

const linksTo =
	(id: string) =>
	({ title_link, image_url, audio_url, video_url }: Attachment): boolean =>
		[title_link, image_url, audio_url, video_url].some(link => link?.includes(`/${id}/`));

/** A quote of the message shows the file as well, but further inside. */
const showsAll =
	({ name, size }: SentFile) =>
	({ title, message_link, image_size, audio_size, video_size, ...more }: Attachment & { size?: unknown }): boolean => {
		const shown = image_size ?? audio_size ?? video_size ?? more.size;
		return !message_link && title === name && (shown === undefined || size === undefined || shown === size);
	};

/** Follows those stored here that have brought the file, the oldest first. Its id will do where it is known. */
export const observeMessagesOfFile = (
	file: string | SentFile,
	rid: string,
	database: WorkspaceDatabase,
	show: (messages: readonly Message[]) => void
): (() => void) => {
	const bringsIt = bringsFile(file);
	const watch = storedWith(file, rid, database)
		.observe()
		.subscribe(rows => show(rows.filter(bringsIt)));
	return () => watch.unsubscribe();
};

const storedWith = (file: string | SentFile, rid: string, database: WorkspaceDatabase) => {
	const text = sanitizeLikeString(typeof file === 'string' ? file : file.name);
	return database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), Q.where('attachments', Q.like(`%${text}%`)), Q.sortBy('ts', Q.asc));
};

interface Place {
	readonly rid: string;
	readonly t: string;
}

/**
 * The id of the message with which a file was sent. The file doesn't tell; the message's attachments link to it. Undefined
 * when it has been deleted.
 */
export async function findMessageOfFile(
	{ _id, ts, uploadedAt = ts }: RoomFile,
	place: Place,
	workspace: ConnectedWorkspace
): Promise<string | undefined> {
	const time = uploadedAt && toTime(uploadedAt);
	return findMessage(_id, place, time ? [time - LONGEST_DELAY, time + LONGEST_DELAY] : undefined, workspace);
}

/** The same for a file that the user has sent, if it has arrived. */
export const findMessageOfSent = (
	file: SentFile,
	place: Place,
	workspace: ConnectedWorkspace
): Promise<string | undefined> => findMessage(file, place, [file.since, Date.now() + LONGEST_DELAY], workspace);

async function findMessage(
	file: string | SentFile,
	{ rid, t }: Place,
	time: readonly [oldest: number, latest: number] | undefined,
	workspace: ConnectedWorkspace
): Promise<string | undefined> {
	const bringsIt = bringsFile(file);
	const known = (await storedWith(file, rid, workspace.database).fetch()).find(bringsIt);
	if (known || !time) return known?.id;

	const [oldest, latest] = time.map(one => new Date(one).toISOString());
	const query = { roomId: rid, oldest, latest, inclusive: true, showThreadMessages: true, count: PAGE_SIZE };
	const page = replyWith({ messages: v.optional(v.array(serverMessage)) });
	for (let offset = 0; ; offset += PAGE_SIZE) {
		const { messages = [] } = await workspace.get(roomPath(t, 'history'), { ...query, offset }, page);
		// In an encrypted room the links are locked up with the rest.
		const found = (await receiveMessages(messages)).find(bringsIt);
		if (found || messages.length < PAGE_SIZE) return found?._id;
	}
}
