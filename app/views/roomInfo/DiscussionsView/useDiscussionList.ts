import { useCallback } from 'react';
import { isRoomEncrypted } from '@/encryption/encryptedRooms';
import { usePages } from '@/lib/react/usePages';
import { getDiscussions } from '@/server/calls/discussions';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { listMessages } from '@/services/messages/listedMessages';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';

const PAGE_SIZE = 50;

/** The room's discussions whose names hold the text, the newest first; without a text all of them. */
export function useDiscussionList(rid: string, text: string) {
	const all = usePages(useLoad(rid), PAGE_SIZE);
	const found = usePages(useLoad(rid, text), PAGE_SIZE);
	return text ? found : all;
}

/** An empty text finds nothing, and the workspace isn't asked. */
function useLoad(rid: string, text?: string) {
	const workspace = useWorkspace();
	return useCallback(
		async (offset: number) => {
			if (text === '') return [];
			// What people look for in an encrypted room is as private as what they say there.
			if (text && (await isRoomEncrypted(rid, workspace))) return findHere(rid, text, workspace);
			return loadPage({ roomId: rid, offset, text }, workspace);
		},
		[workspace, rid, text]
	);
}

async function loadPage(
	place: { readonly roomId: string; readonly offset: number; readonly text?: string },
	workspace: ConnectedWorkspace
) {
	const answer = await getDiscussions({ ...place, count: PAGE_SIZE }, workspace);
	if (!answer.success) throw new Error('The discussions did not come');
	const items = await listMessages(answer.messages);
	return { items, total: answer.total ?? place.offset + items.length };
}

/** Reads the whole list, and tells the workspace nothing of the text. */
async function findHere(roomId: string, text: string, workspace: ConnectedWorkspace) {
	const sought = text.trim().toLowerCase();
	const found = [];
	for (let offset = 0; ; ) {
		const { items, total } = await loadPage({ roomId, offset }, workspace);
		found.push(...items.filter(item => makeThreadName(item)?.toLowerCase().includes(sought)));
		offset += items.length;
		if (!items.length || offset >= total) return { items: found, isLast: true };
	}
}
