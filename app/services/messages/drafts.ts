/** Unsent texts: one for each room on its subscription, one for each thread on the thread's row. */
import { getThreadById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import log from '@/lib/log';

export async function loadDraftMessage(rid?: string, tmid?: string): Promise<string> {
	try {
		return (await findHolder(rid, tmid))?.draftMessage ?? '';
	} catch (error) {
		log(error);
		return '';
	}
}

export async function saveDraftMessage(rid: string | undefined, tmid: string | undefined, draft: string) {
	try {
		// Within the write, so that the comparison sees what an earlier one has stored.
		await activeDatabase().write(async () => {
			const holder = await findHolder(rid, tmid);
			if (!holder || (holder.draftMessage ?? '') === draft) return;
			await holder.update(row => {
				row.draftMessage = draft;
			});
		});
	} catch (error) {
		log(error);
	}
}

function findHolder(rid?: string, tmid?: string) {
	if (tmid) return getThreadById(tmid);
	return rid ? getSubscriptionByRoomId(rid) : null;
}
