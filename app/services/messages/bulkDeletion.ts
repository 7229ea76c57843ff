/** Somebody has cleared a room of many messages at once, or only of their files. */
import { Q } from '@nozbe/watermelondb';
import type { Attachment } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { isLoaderType } from './loaderRows';

export interface BulkDeletion {
	readonly rid: string;
	readonly excludePinned?: boolean;
	readonly ignoreDiscussion?: boolean;
	readonly ts?: { readonly $gt?: Date; readonly $gte?: Date; readonly $lt?: Date; readonly $lte?: Date };
	/** The authors, by their user names. */
	readonly users?: readonly string[];
	readonly ids?: readonly string[];
	readonly filesOnly?: boolean;
	readonly replaceFileAttachmentsWith?: Attachment;
}

export function deleteInBulk(database: WorkspaceDatabase, deletion: BulkDeletion): Promise<void> {
	const { rid, filesOnly, replaceFileAttachmentsWith: notice } = deletion;
	const replacement = notice ? [notice] : [];
	return writeChanges(database, async () => {
		const rows = await database.get(MESSAGES_TABLE).query(Q.where('rid', rid)).fetch();
		const meant = rows.filter(isMeantBy(deletion));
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
