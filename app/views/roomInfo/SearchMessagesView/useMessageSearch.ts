/*
 * Searches one room's messages while the user types. `typed` follows the field at once and
 * `sought` comes after it with a delay; only `sought` makes a new `load`, which `usePages` uses to
 * fetch the results. An encrypted room is searched in the device's database, any other on the
 * server.
 */
import { Q } from '@nozbe/watermelondb';
import { useCallback, useState } from 'react';
import type { MessageItem } from '@/containers/message/messageItem';
import { sanitizeLikeString } from '@/database/nameSearch';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { isRoomEncrypted } from '@/encryption/encryptedRooms';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import { usePages } from '@/lib/react/usePages';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { searchMessages } from '@/server/calls/messages';
import { useWorkspace } from '@/server/useWorkspace';
import { listMessages } from '@/services/messages/listedMessages';

const PAGE_SIZE = 50;
/** Older workspaces give the first results only. */
const PAGING_VERSION = '3.17.0';

type FoundMessage = MessageItem & { readonly _id: string };

/** Finds the room's messages by their text. Those of an encrypted room can be read on this device alone. */
export function useMessageSearch(rid: string) {
	const workspace = useWorkspace();
	const [typed, setTyped] = useState('');
	const [sought, setSought] = useState('');
	const seek = useDebounce(setSought, textInputDebounceTime);

	const load = useCallback(
		async (offset: number): Promise<{ readonly items: readonly FoundMessage[]; readonly isLast: boolean }> => {
			// An empty text gets a finished, empty page without a call or a query.
			if (!sought) return { items: [], isLast: true };
			// The query on the device has no limit and ignores the offset, so its one page must
			// also be the last.
			if (await isRoomEncrypted(rid, workspace))
				return { items: await findStored(workspace.database, rid, sought), isLast: true };
			const { success, messages } = await searchMessages(rid, sought, PAGE_SIZE, offset, workspace);
			// Returning an empty page instead would read as nothing found.
			if (!success) throw new Error('The results did not come');
			const items = await listMessages(messages);
			// With 50 items there may be more to come, with 49 there aren't. Below 3.17.0 the
			// first page is the last, however full it is.
			return { items, isLast: items.length < PAGE_SIZE || !workspace.isAtLeast(PAGING_VERSION) };
		},
		[workspace, rid, sought]
	);
	const list = usePages(load, PAGE_SIZE);

	return {
		typed,
		list,
		/** The results are still those of an earlier text. */
		isWaiting: typed !== sought,
		search(text: string): void {
			setTyped(text);
			seek(text);
		}
	};
}

async function findStored(database: WorkspaceDatabase, rid: string, text: string): Promise<readonly FoundMessage[]> {
	// The text may stand anywhere in the message. It is sanitized before the two `%` are put
	// around it, since these must stay wildcards.
	const isFound = Q.where('msg', Q.like(`%${sanitizeLikeString(text)}%`));
	const rows = await database.get(MESSAGES_TABLE).query(Q.where('rid', rid), isFound, Q.sortBy('ts', Q.desc)).fetch();
	// Of those that can't be read yet the text is their locked form.
	const readable = rows.filter(({ t, e2e }) => t !== E2E_MESSAGE_TYPE || e2e === E2E_STATUS.DONE);
	return readable.map(row => ({ ...row.asPlain(), _id: row.id }));
}
