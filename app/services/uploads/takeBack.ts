import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { sleep } from '@/lib/waits/sleep';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { findMessageOfFile } from '../messages/messageOfFile';
import { deleteMessage } from '../messages/sending/changeMessage';
import { despiteLosses } from './transfers';
import type { UploadedFile } from './uploadRows';

/** In milliseconds, from one look to the next. The workspace may take its time over what it was asked last. */
const LOOKS = [500, 5000];

/** For a file that was called off when the workspace may have put it into the room already, or was about to. */
export async function takeBack(
	{ fileId, ts }: UploadedFile,
	rid: string,
	workspace: ConnectedWorkspace
): Promise<void> {
	// Without an id it couldn't be told from the same file that is sent again.
	if (!fileId) return;
	const leaving = new AbortController();
	const forget = workspace.onLeave(() => leaving.abort());
	try {
		const room = await getSubscriptionByRoomId(rid, workspace.database);
		const place = { rid, t: room?.t ?? 'c' };
		for (const wait of LOOKS) {
			await sleep(wait, leaving.signal);
			const find = (to: ConnectedWorkspace) => findMessageOfFile({ _id: fileId, ts }, place, to);
			const arrived = await despiteLosses(workspace, leaving.signal, find);
			if (arrived) return await deleteMessage(arrived, rid, workspace);
		}
	} finally {
		forget();
	}
}
