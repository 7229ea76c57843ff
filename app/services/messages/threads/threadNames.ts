/** A reply that its room shows bears the beginning of its thread. This renews it when the thread's first message changes. */
import { Q } from '@nozbe/watermelondb';
import type { Message } from '@/database/models/workspace/Message';
import { rowsById } from '@/database/rowsById';
import { MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { RowChanges } from '@/database/writeChanges';
import { E2E_STATUS } from '@/lib/e2eConstants';
import { isOvertaken } from '../messageVersions';
import type { NormalizedMessage } from '../normalizeMessage';
import { makeThreadName } from './makeThreadName';

interface HeadChanges {
	readonly rid: string;
	readonly update: readonly NormalizedMessage[];
	/** Those of the updated messages that are stored already. */
	readonly rows: ReadonlyMap<string, Message>;
	readonly removed: ReadonlySet<string>;
}

export async function prepareThreadNames(database: WorkspaceDatabase, { rid, update, rows, removed }: HeadChanges) {
	const heads = update.filter(({ tlm, tcount, e2e }) => (tlm || tcount) && e2e !== E2E_STATUS.PENDING);
	// A thread from before what the room has loaded is known by its own row alone. And the list of rooms may have brought
	// the room's row up to date already, without its replies.
	const threads = await rowsById(
		database.get(THREADS_TABLE),
		heads.map(({ _id }) => _id)
	);
	const names = new Map<string, string | null>([...removed].map(id => [id, null]));
	for (const head of heads) {
		const stored = [rows.get(head._id), threads.get(head._id)].filter(row => row !== undefined);
		const name = makeThreadName(head);
		const isLatest = !stored.some(row => isOvertaken(row, head));
		if (isLatest && stored.some(row => makeThreadName(row) !== name)) names.set(head._id, name ?? null);
	}
	const replies = names.size
		? await database
				.get(MESSAGES_TABLE)
				.query(Q.where('rid', rid), Q.where('tmid', Q.oneOf([...names.keys()])))
				.fetch()
		: [];

	return {
		/** Of a reply that is stored at the same time. */
		renew(message: NormalizedMessage): NormalizedMessage {
			const name = names.get(message.tmid ?? '');
			return name === undefined ? message : { ...message, tmsg: name };
		},
		renewOthers(changes: RowChanges): void {
			const others = replies.filter(({ id }) => !rows.has(id) && !removed.has(id));
			for (const reply of others) {
				changes.update(reply, () => {
					reply.tmsg = names.get(reply.tmid ?? '');
				});
			}
		}
	};
}
