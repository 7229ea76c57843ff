import { Q, type Query } from '@nozbe/watermelondb';
import database from '../manager';
import type { Subscription } from '../models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '../tables';
import type { WorkspaceDatabase } from '../workspaceDatabase';
import { findOrNull } from './findOrNull';
import { loadedRow } from './loadedRow';

export async function getSubscriptionByRoomId(rid: string, database: WorkspaceDatabase): Promise<Subscription | null> {
	return findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
}

/** For hooks of components that may also be shown without a workspace. There they find nothing. */
export const loadedRoom = (rid: string): Subscription | undefined =>
	database.active && loadedRow(database.active.get(SUBSCRIPTIONS_TABLE), rid);

/** The room's row, to be watched. */
export const queryRoom = (rid: string): Query<Subscription> | undefined =>
	database.active?.get(SUBSCRIPTIONS_TABLE).query(Q.where('id', rid));

export async function getDMSubscriptionByUsername(
	username: string | null | undefined,
	database: WorkspaceDatabase
): Promise<Subscription | null> {
	if (!username) return null;
	const [subscription] = await queryDirectMessage(username, database).fetch();
	return subscription ?? null;
}

/** The row of the direct message with this person, to be watched. */
export const queryDirectMessage = (username: string, database: WorkspaceDatabase): Query<Subscription> =>
	database.get(SUBSCRIPTIONS_TABLE).query(Q.where('name', username), Q.where('t', 'd'), Q.take(1));

/** For callers who can't go on without the room. */
export async function getRoom(rid: string, database: WorkspaceDatabase): Promise<Subscription> {
	const subscription = await getSubscriptionByRoomId(rid, database).catch(() => null);
	if (!subscription) throw new Error('Room not found');
	return subscription;
}

export const hasNoRooms = async (database: WorkspaceDatabase): Promise<boolean> =>
	(await database.get(SUBSCRIPTIONS_TABLE).query().fetchCount()) === 0;

export const getRoomIds = (database: WorkspaceDatabase): Promise<string[]> =>
	database.get(SUBSCRIPTIONS_TABLE).query().fetchIds();
