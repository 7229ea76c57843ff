import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getSubscriptionSearchClause } from '@/database/nameSearch';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { useWorkspace } from '@/server/useWorkspace';

/** Whoever wants another one looks for it. */
const MOST = 20;

/** Those last in use, or those by that name. Nothing until they have been read for the first time. */
export function useSharingRooms(searchText: string): readonly Subscription[] | undefined {
	const { database } = useWorkspace();
	const [rooms, setRooms] = useState<readonly Subscription[]>();
	useEffect(() => {
		const wanted = [
			Q.where('archived', false),
			Q.where('open', true),
			// Nobody can write to a customer on hold.
			Q.where('on_hold', Q.notEq(true)),
			// Right after a start the app may still be without their keys.
			Q.where('encrypted', Q.notEq(true)),
			...(searchText ? [getSubscriptionSearchClause(searchText)] : [])
		];
		const rows = database.get(SUBSCRIPTIONS_TABLE).query(...wanted, Q.sortBy('room_updated_at', Q.desc), Q.take(MOST));
		const watch = rows.observe().subscribe(setRooms);
		return () => watch.unsubscribe();
	}, [database, searchText]);
	return rooms;
}
