import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { sanitizeLikeString } from '@/database/nameSearch';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { isPermitted } from '@/helpers/roomRights';
import log from '@/lib/log';
import { isServerAtLeast } from '@/server/isServerAtLeast';
import { useWorkspace } from '@/server/useWorkspace';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';

const MOST_ROOMS = 50;

/**
 * The user's rooms with that text in their names that belong to no team and that the user may move into one. Absent until
 * they have been looked up.
 */
export function useMovableRooms(text: string): readonly Subscription[] | undefined {
	const { database } = useWorkspace();
	const [rooms, setRooms] = useState<readonly Subscription[]>();
	useEffect(() => {
		let isOutdated = false;
		findMovableRooms(text, database)
			.then(found => !isOutdated && setRooms(found))
			.catch(log);
		return () => {
			isOutdated = true;
		};
	}, [text, database]);
	return rooms;
}

async function findMovableRooms(text: string, database: WorkspaceDatabase): Promise<readonly Subscription[]> {
	const { permissions, login } = store.getState();
	const holders = permissions[isServerAtLeast('7.0.0') ? 'move-room-to-team' : 'add-team-channel'];
	const rows = await database
		.get(SUBSCRIPTIONS_TABLE)
		.query(
			Q.where('team_id', ''),
			Q.where('t', Q.oneOf([SubscriptionType.CHANNEL, SubscriptionType.GROUP])),
			Q.where('name', Q.like(`%${sanitizeLikeString(text)}%`)),
			Q.sortBy('room_updated_at', Q.desc)
		)
		.fetch();
	// Limited only now: somebody's own quiet room may lie behind many that they can't move.
	return rows.filter(({ prid, roles }) => !prid && isPermitted(holders, login.user.roles, roles)).slice(0, MOST_ROOMS);
}
