import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import type { Attachment } from '@/database/models/values';
import { sanitizeLikeString } from '@/database/nameSearch';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { toTime } from '@/lib/time';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type RoomFile, serverMessage } from '@/server/messages';
import { replyWith } from '@/server/reply';
import { roomPath } from '@/server/roomTypes';
import { receiveMessages } from './updateMessages';

/** A message follows its file at once, but the two have been given their times one after the other. */
const LONGEST_DELAY = 60_000;

const PAGE_SIZE = 100;

/** Those stored here whose attachments name the file. */
export const messagesWithFile = (fileId: string, rid: string, database: WorkspaceDatabase) =>
	database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), Q.where('attachments', Q.like(`%${sanitizeLikeString(fileId)}%`)));

/**
 * The id of the message with which a file was sent. The file doesn't tell; the message's attachments link to it. Undefined
 * when it has been deleted.
 */
export async function findMessageOfFile(
	{ _id, ts, uploadedAt = ts }: RoomFile,
	{ rid, t }: { readonly rid: string; readonly t: string },
	workspace: ConnectedWorkspace
): Promise<string | undefined> {
	const bringsIt = ({ attachments }: { readonly attachments?: readonly Attachment[] | null }) =>
		!!attachments?.some(({ title_link, image_url, audio_url, video_url }) =>
			[title_link, image_url, audio_url, video_url].some(link => link?.includes(`/${_id}/`))
		);
	const stored = await messagesWithFile(_id, rid, workspace.database).fetch();
	const known = stored.find(bringsIt);
	if (known || !uploadedAt) return known?.id;

	const time = toTime(uploadedAt);
	const query = {
		roomId: rid,
		oldest: new Date(time - LONGEST_DELAY).toISOString(),
		latest: new Date(time + LONGEST_DELAY).toISOString(),
		inclusive: true,
		showThreadMessages: true,
		count: PAGE_SIZE
	};
	const page = replyWith({ messages: v.optional(v.array(serverMessage)) });
	for (let offset = 0; ; offset += PAGE_SIZE) {
		const { messages = [] } = await workspace.get(roomPath(t, 'history'), { ...query, offset }, page);
		// In an encrypted room the links are locked up with the rest.
		const found = (await receiveMessages(messages)).find(bringsIt);
		if (found || messages.length < PAGE_SIZE) return found?._id;
	}
}
