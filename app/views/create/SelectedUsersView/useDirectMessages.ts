/*
 * Keeps a live list of the direct messages in the workspace's database. Each emission of the
 * observed query is copied, sorted and put into state, so the list is empty until the first one
 * arrives.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { SubscriptionType } from '@/store/enums';

/** The user's direct messages, the one in which something happened last before all others. */
export function useDirectMessages(): readonly Subscription[] {
	const { database } = useWorkspace();
	const [rooms, setRooms] = useState<readonly Subscription[]>([]);
	useEffect(() => {
		// Naming the column makes the query emit when that date changes too, not just when rows
		// come or go; without it the order would go stale.
		const observed = database
			.get(SUBSCRIPTIONS_TABLE)
			.query(Q.where('t', SubscriptionType.DIRECT))
			.observeWithColumns(['room_updated_at'])
			.subscribe({ next: rows => setRooms([...rows].sort(byLastChange)), error: log });
		return () => observed.unsubscribe();
	}, [database]);
	return rooms;
}

/**
 * A room without a date counts as 0 and so sorts behind those with one.
 */
const timeOf = ({ roomUpdatedAt }: Subscription) => roomUpdatedAt?.getTime() ?? 0;

const byLastChange = (a: Subscription, b: Subscription) => timeOf(b) - timeOf(a);
