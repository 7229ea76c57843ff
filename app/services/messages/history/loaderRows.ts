/** Rows among a room's messages that stand for a gap. The room shows them as items that load what is missing. */

import { timeOf } from '@/lib/time';
import type { ServerMessage } from '@/server/calls/messages';

export const MessageTypeLoad = {
	/** Below the oldest message that was loaded from the room's newest end. */
	MORE: 'load_more',
	/** Below and above messages that were loaded around one of them. */
	PREVIOUS_CHUNK: 'load_previous_chunk',
	NEXT_CHUNK: 'load_next_chunk'
} as const;

export type LoaderType = (typeof MessageTypeLoad)[keyof typeof MessageTypeLoad];

export const MESSAGE_TYPE_ANY_LOAD: readonly LoaderType[] = Object.values(MessageTypeLoad);

export const isLoaderType = (t: string | null | undefined): t is LoaderType =>
	MESSAGE_TYPE_ANY_LOAD.some(type => type === t);

/** The id of the row that loads the messages around this one. */
export const generateLoadMoreId = (messageId: string): string => `load-more-${messageId}`;

/** The row lies right beside the last message before the gap. */
export function loaderBeside(neighbour: ServerMessage, t: LoaderType): ServerMessage {
	const { _id, rid, msg } = neighbour;
	const side = t === MessageTypeLoad.NEXT_CHUNK ? 1 : -1;
	return { _id: generateLoadMoreId(_id), rid, msg, t, ts: new Date(timeOf(neighbour) + side) };
}
