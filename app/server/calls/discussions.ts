/** Calls about the discussions of a room. */
import * as v from 'valibot';
import type { ServerCalls } from '@/server/serverCalls';
import type { NewDiscussion } from '@/store/types';
import { serverMessage } from './messages';
import { replyWith } from './reply';
import { serverRoom } from './rooms';

/** Its id is told as in a member's view of a room. */
const createdDiscussion = v.looseObject({ ...v.omit(serverRoom, ['_id']).entries, rid: v.string() });

interface DiscussionsQuery {
	readonly roomId: string;
	readonly offset: number;
	readonly count: number;
	readonly text?: string;
}

export const createDiscussion = (
	{ prid, pmid, t_name, reply, users, encrypted }: NewDiscussion,
	workspace: ServerCalls
) =>
	workspace.post(
		'rooms.createDiscussion',
		{ prid, pmid, t_name, reply, users, encrypted },
		replyWith({ discussion: v.optional(createdDiscussion) })
	);

/** The messages that announce them, the newest first. */
export const getDiscussions = ({ roomId, offset, count, text }: DiscussionsQuery, workspace: ServerCalls) =>
	workspace.get(
		'chat.getDiscussions',
		{ roomId, offset, count, ...(text && { text }) },
		replyWith({
			messages: v.optional(v.array(serverMessage)),
			count: v.optional(v.number()),
			total: v.optional(v.number())
		})
	);
