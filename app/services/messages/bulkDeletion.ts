/** Somebody has cleared a room of many messages at once, or only of their files. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { type Attachment, attachment } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { type Checked, texts } from '@/lib/schema';
import { noteDeleted } from './deletedMessages';
import { isLoaderType } from './history/loaderRows';

const limit = v.exactOptional(v.date());
const names = v.exactOptional(v.custom<readonly string[]>(value => v.is(texts, value)));

/** What limits the deletion is essential where it is given: without it too much would go. */
export const bulkDeletion = v.looseObject({
	rid: v.string(),
	excludePinned: v.exactOptional(v.boolean()),
	ignoreDiscussion: v.exactOptional(v.boolean()),
	ts: v.exactOptional(v.looseObject({ $gt: limit, $gte: limit, $lt: limit, $lte: limit })),
	/** The authors, by their user names. */
	users: names,
	ids: names,
	filesOnly: v.exactOptional(v.boolean()),
	replaceFileAttachmentsWith: v.optional(attachment)
});

export type BulkDeletion = Checked<typeof bulkDeletion>;

export function deleteInBulk(database: WorkspaceDatabase, deletion: BulkDeletion): Promise<void> {
	const { rid, filesOnly, replaceFileAttachmentsWith: notice } = deletion;
	const replacement = notice ? [notice] : [];
	return writeChanges(database, async () => {
		const rows = await database.get(MESSAGES_TABLE).query(Q.where('rid', rid)).fetch();
		const meant = rows.filter(isMeantBy(deletion));
		const gone = new Set(filesOnly ? [] : meant.map(({ id }) => id));
		noteDeleted(database, gone);
		const orphans = rows.filter(({ id, tmid }) => tmid && gone.has(tmid) && !gone.has(id));
		return changes => {
			for (const row of meant) {
				if (filesOnly) {
					changes.update(row, () => {
						row.attachments = row.attachments?.flatMap(one => (isFile(one) ? replacement : [one]));
					});
				} else {
					changes.delete(row);
				}
			}
			// They would go on quoting the beginning of their thread.
			for (const reply of orphans) {
				changes.update(reply, () => {
					reply.tmsg = null;
				});
			}
		};
	});
}

const isFile = ({ type }: Attachment): boolean => type === 'file';

function isMeantBy({ excludePinned, ignoreDiscussion, ts = {}, users = [], ids }: BulkDeletion) {
	const { $gt, $gte, $lt, $lte } = ts;
	const authors = new Set(users);
	const named = ids && new Set(ids);
	return (row: Message): boolean =>
		// A gap stays one: it may hold messages that are spared.
		!isLoaderType(row.t) &&
		// What has never reached the workspace can't have been deleted there.
		!row.status &&
		!(excludePinned && row.pinned) &&
		!(ignoreDiscussion && row.drid) &&
		!($gt && row.ts <= $gt) &&
		!($gte && row.ts < $gte) &&
		!($lt && row.ts >= $lt) &&
		!($lte && row.ts > $lte) &&
		!(authors.size && !authors.has(row.u?.username ?? '')) &&
		!(named && !named.has(row.id));
}
