/**
 * A workspace notifies of a message as it comes, and never again. What has come while nobody could hear that is told of by
 * its rooms, once for each.
 */
import * as v from 'valibot';
import { rowsById } from '@/database/rowsById';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import i18n from '@/i18n';
import type { Checked } from '@/lib/schema';
import { toTime } from '@/lib/time';
import { type ServerSubscription, serverSubscription } from '@/server/calls/rooms';
import { SubscriptionType } from '@/store/enums';
import type { messageNotification } from './inAppNotification';

const { ls, unread, userMentions, groupMentions, tunread } = serverSubscription.entries;
export const roomCounters = v.object({ ls, unread, userMentions, groupMentions, tunread });
export type RoomCounters = Checked<typeof roomCounters>;

/** @param heard What has been heard of rooms since they were stored. */
export async function findMissed(
	rooms: readonly ServerSubscription[],
	database: WorkspaceDatabase,
	heard?: ReadonlyMap<string, RoomCounters>
): Promise<readonly Checked<typeof messageNotification>[]> {
	const calling = rooms.filter(room => callsIn(room) > 0);
	const rows = await rowsById(
		database.get(SUBSCRIPTIONS_TABLE),
		calling.map(({ rid }) => rid)
	);
	return calling.flatMap(room => {
		const { rid, t: type, prid, name = '', fname } = room;
		const before = heard?.get(rid) ?? rows.get(rid);
		if (before && callsIn(room) <= callsIn(room, stillUnread(before, room))) return [];
		const sender = type === SubscriptionType.DIRECT ? { username: name } : undefined;
		const payload = { rid, type, name, sender, prid: prid ?? undefined };
		return { title: fname || name, text: i18n.t('New_Message'), payload };
	});
}

/** What has been read on another device since counts no longer. Threads are read by themselves. */
const stillUnread = (before: RoomCounters, { ls }: ServerSubscription): RoomCounters =>
	toTime(ls) > toTime(before.ls) ? { tunread: before.tunread } : before;

/** The unread messages for which the user wants to be called. */
function callsIn(room: ServerSubscription, counters: RoomCounters = room): number {
	const { t, disableNotifications, desktopNotifications: choice, muteGroupMentions } = room;
	const { unread, userMentions, groupMentions, tunread } = counters;
	if (disableNotifications || choice === 'nothing') return 0;
	const isPersonal = t === SubscriptionType.DIRECT || t === SubscriptionType.OMNICHANNEL;
	const inThreads = tunread?.length ?? 0;
	if (isPersonal || choice === 'all') return (unread ?? 0) + inThreads;
	return (userMentions ?? 0) + (muteGroupMentions ? 0 : (groupMentions ?? 0)) + inThreads;
}
