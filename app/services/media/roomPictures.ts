import { Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import type { Attachment } from '@/database/models/values';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';

interface Place {
	readonly rid: string;
	readonly tmid?: string;
	/** The picture from which the user sets out. It may be one of somebody whom they ignore, whose message they revealed. */
	readonly opened: Attachment;
}

/** The pictures that the device knows of a room or of a thread, in the order in which they were sent. */
export async function getRoomPictures(
	{ rid, tmid, opened }: Place,
	database: WorkspaceDatabase
): Promise<readonly Attachment[]> {
	const withPicture = [Q.where('attachments', Q.like('%"image_url"%')), Q.sortBy('ts', Q.asc)];
	const first = tmid ? await firstMessage(tmid, database) : null;
	const rows = await (tmid
		? database.get(THREAD_MESSAGES_TABLE).query(Q.where('rid', tmid), ...withPicture)
		: database.get(MESSAGES_TABLE).query(Q.where('rid', rid), Q.where('tmid', null), ...withPicture)
	).fetch();
	const ignored = (await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid))?.ignored ?? [];
	return (first ? [first, ...rows] : rows).flatMap(({ attachments, u }) =>
		(attachments ?? []).filter(
			picture => isReadable(picture) && (picture.image_url === opened.image_url || !u || !ignored.includes(u._id))
		)
	);
}

const firstMessage = async (tmid: string, database: WorkspaceDatabase) =>
	(await findOrNull(database.get(THREADS_TABLE), tmid)) ?? findOrNull(database.get(MESSAGES_TABLE), tmid);

const isReadable = ({ image_url, e2e }: Attachment) => !!image_url && e2e !== 'pending';
