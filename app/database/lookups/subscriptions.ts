import { Q } from '@nozbe/watermelondb';
import { activeDatabase } from '../manager';
import type { Subscription } from '../models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '../tables';
import type { WorkspaceDatabase } from '../workspaceDatabase';
import { findOrNull } from './findOrNull';

export async function getSubscriptionByRoomId(rid: string, database = activeDatabase()): Promise<Subscription | null> {
	return findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
}

export async function getDMSubscriptionByUsername(username?: string | null): Promise<Subscription | null> {
	if (!username) return null;
	const [subscription] = await activeDatabase()
		.get(SUBSCRIPTIONS_TABLE)
		.query(Q.where('name', username), Q.where('t', 'd'), Q.take(1))
		.fetch();
	return subscription ?? null;
}

/** For callers who can't go on without the room. */
export async function getRoom(rid: string, database?: WorkspaceDatabase): Promise<Subscription> {
	const subscription = await getSubscriptionByRoomId(rid, database).catch(() => null);
	if (!subscription) throw new Error('Room not found');
	return subscription;
}

export const hasNoRooms = async (database: WorkspaceDatabase): Promise<boolean> =>
	(await database.get(SUBSCRIPTIONS_TABLE).query().fetchCount()) === 0;

export const getRoomIds = (database: WorkspaceDatabase): Promise<string[]> =>
	database.get(SUBSCRIPTIONS_TABLE).query().fetchIds();
