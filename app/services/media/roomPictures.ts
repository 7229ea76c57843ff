import { Q } from '@nozbe/watermelondb';
import type { Attachment } from '@/database/models/values';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';

/** The pictures that the device knows of a room or of a thread's replies, in the order in which they were sent. */
export async function getRoomPictures(
	rid: string,
	tmid: string | undefined,
	database: WorkspaceDatabase
): Promise<readonly Attachment[]> {
	const withPicture = [Q.where('attachments', Q.like('%"image_url"%')), Q.sortBy('ts', Q.asc)];
	const rows = await (tmid
		? database.get(THREAD_MESSAGES_TABLE).query(Q.where('rid', tmid), ...withPicture)
		: database.get(MESSAGES_TABLE).query(Q.where('rid', rid), Q.where('tmid', null), ...withPicture)
	).fetch();
	return rows.flatMap(({ attachments }) => attachments ?? []).filter(isReadable);
}

const isReadable = ({ image_url, e2e }: Attachment) => !!image_url && e2e !== 'pending';
