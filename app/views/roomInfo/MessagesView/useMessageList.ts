/*
 * Loads one of the room's lists page by page. The name picks the request out of a table, and the
 * answer holds either messages or files. Files are decrypted and turned into messages, so that
 * both kinds reach the view as the same sort of row. usePages calls the loader with an offset and
 * holds what has come.
 */
import { useCallback } from 'react';
import type { MessageItem } from '@/containers/message/messageItem';
import { Encryption } from '@/encryption/Encryption';
import { usePages } from '@/lib/react/usePages';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { getFiles, getMessages, getPinnedMessages, type RoomFile, type ServerMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { listMessages } from '@/services/messages/listedMessages';
import type { MessageListName } from '../params';
import { toFileMessage } from './fileMessage';

/**
 * Given to usePages and to the request for pinned messages; the other requests are not told a size
 * here.
 */
const PAGE_SIZE = 50;

export interface ListedRow extends MessageItem {
	readonly _id: string;
	readonly starred?: boolean | null;
	/** The row stands for a file, not for a message. */
	readonly file?: RoomFile;
}

interface Place {
	readonly rid: string;
	readonly t: string;
	readonly offset: number;
	readonly workspace: ConnectedWorkspace;
}

interface Page {
	readonly success?: boolean;
	readonly total?: number;
	readonly messages?: readonly ServerMessage[];
	readonly files?: readonly RoomFile[];
}

const ask: Readonly<Record<MessageListName, (place: Place) => Promise<Page>>> = {
	Files: ({ rid, t, offset, workspace }) => getFiles(rid, t, offset, workspace),
	Mentions: ({ rid, t, offset, workspace }) =>
		getMessages({ roomId: rid, type: t, offset, mentionIds: [workspace.user.id ?? ''] }, workspace),
	Starred: ({ rid, t, offset, workspace }) =>
		getMessages({ roomId: rid, type: t, offset, starredIds: [workspace.user.id ?? ''] }, workspace),
	Pinned: ({ rid, offset, workspace }) => getPinnedMessages({ roomId: rid, offset, count: PAGE_SIZE }, workspace)
};

/** One of the room's lists, as the workspace keeps it. */
export function useMessageList(name: MessageListName, rid: string, t: string) {
	const workspace = useWorkspace();
	// The pages so far stay when the channel turns private; those to come are asked for as it is then.
	const { typeNow } = useStableHandlers({ typeNow: () => t });
	// A new name, room or workspace gives a new loader. A new t does not, and typeNow reads it at
	// the time of the request.
	const load = useCallback(
		async (offset: number) => {
			const { success, total, messages, files = [] } = await ask[name]({ rid, t: typeNow(), offset, workspace });
			// Thrown so that an answer without success counts as a failure, not as an empty page.
			if (!success) throw new Error('The list did not come');
			// The presence of messages decides, not their number: an empty array still takes the
			// first way.
			const items: ListedRow[] = messages
				? await listMessages(messages)
				: (await Encryption.decryptFiles(files)).map(toFileMessage);
			// Without a total from the workspace, what has come so far counts as all: offset 50
			// with 20 items gives 70.
			return { items, total: total ?? offset + items.length };
		},
		[name, rid, typeNow, workspace]
	);
	return usePages(load, PAGE_SIZE);
}
