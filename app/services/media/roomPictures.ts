import { Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { getThreadById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Attachment } from '@/database/models/values';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';

interface Place {
	readonly rid: string;
	readonly tmid?: string;
	/** The picture from which the user sets out. It may be one of somebody whom they ignore, whose message they revealed. */
	readonly opened: Attachment;
}

export interface RoomPicture extends Attachment {
	readonly messageId: string;
}

const withPicture = [Q.where('attachments', Q.like('%"image_url"%')), Q.sortBy('ts', Q.asc)];

const queryOf = ({ rid, tmid }: Pick<Place, 'rid' | 'tmid'>, database: WorkspaceDatabase) =>
	tmid
		? database.get(THREAD_MESSAGES_TABLE).query(Q.where('rid', tmid), ...withPicture)
		: database.get(MESSAGES_TABLE).query(Q.where('rid', rid), Q.where('tmid', null), ...withPicture);

/** The pictures that the device knows of a room or of a thread, in the order in which they were sent. */
export async function getRoomPictures(
	{ rid, tmid, opened }: Place,
	database: WorkspaceDatabase
): Promise<readonly RoomPicture[]> {
	const first = tmid ? await firstMessage(tmid, database) : null;
	const rows = await queryOf({ rid, tmid }, database).fetch();
	const ignored = (await getSubscriptionByRoomId(rid, database))?.ignored ?? [];
	return (first ? [first, ...rows] : rows).flatMap(({ id, attachments, u }) =>
		(attachments ?? [])
			.filter(
				picture => isReadable(picture) && (picture.image_url === opened.image_url || !u || !ignored.includes(u._id))
			)
			.map(picture => ({ ...picture, messageId: id }))
	);
}

/** The same at once, and whenever some have come or gone. */
export function followRoomPictures(
	place: Place,
	database: WorkspaceDatabase,
	show: (pictures: readonly RoomPicture[]) => void
): () => void {
	let isFollowing = true;
	const changes: { subscribe(next: () => void): { unsubscribe(): void } } = queryOf(place, database).observe();
	const watch = changes.subscribe(() => {
		getRoomPictures(place, database).then(pictures => isFollowing && show(pictures), log);
	});
	return () => {
		isFollowing = false;
		watch.unsubscribe();
	};
}

const firstMessage = async (tmid: string, database: WorkspaceDatabase) =>
	(await getThreadById(tmid, database)) ?? findOrNull(database.get(MESSAGES_TABLE), tmid);

const isReadable = ({ image_url, e2e }: Attachment) => !!image_url && e2e !== 'pending';
