import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { isPermitted } from '@/helpers/roomRights';
import log from '@/lib/log';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';

/**
 * The user's rooms that belong to no team and that they may move into one, the liveliest first. Somebody else may move one
 * of them meanwhile. Absent until they have been looked up.
 */
export function useMovableRooms(): readonly Subscription[] | undefined {
	const { database } = useWorkspace();
	const [rooms, setRooms] = useState<readonly Subscription[]>();
	useEffect(() => {
		const { permissions, login } = store.getState();
		const holders = permissions[Sdk.isAtLeast('7.0.0') ? 'move-room-to-team' : 'add-team-channel'];
		const observed = database
			.get(SUBSCRIPTIONS_TABLE)
			// Sorted only below: otherwise each new message would move the rows, from under a finger.
			.query(Q.where('team_id', ''), Q.where('t', Q.oneOf([SubscriptionType.CHANNEL, SubscriptionType.GROUP])))
			.observeWithColumns(['name', 'roles'])
			.subscribe({
				next(rows) {
					const movable = rows.filter(({ prid, roles }) => !prid && isPermitted(holders, login.user.roles, roles));
					setRooms(movable.sort((one, other) => Number(other.roomUpdatedAt) - Number(one.roomUpdatedAt)));
				},
				error: log
			});
		return () => observed.unsubscribe();
	}, [database]);
	return rooms;
}

/** Whatever stands between the words: "test bench" finds "test-bench". */
export function isNamed(text: string): (room: Subscription) => boolean {
	const pattern = new RegExp(text.replace(/[^\p{L}\p{Nd}]/gu, '.'), 'iu');
	return ({ name }) => pattern.test(name ?? '');
}
