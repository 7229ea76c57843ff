import { Q } from '@nozbe/watermelondb';
import { useLayoutEffect, useMemo, useState } from 'react';
import database from '@/database/manager';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { SortBy } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { groupRooms, type RoomsListEntry } from './groupRooms';

/** What moves a room to another group. Only this makes a new list; every row follows its own room. */
const GROUPING_COLUMNS = ['alert', 'hide_unread_status', 'on_hold', 'f'];

/** The user's open rooms, in the order and the groups of their choice, as they change. */
export function useSubscriptions(): { subscriptions: readonly RoomsListEntry<Subscription>[]; loading: boolean } {
	const { sortBy, showUnread, showFavorites, groupByType } = useAppSelector(state => state.sortPreferences);
	const isAgent = useAppSelector(state => !!getUserSelector(state).roles?.includes('livechat-agent'));
	const useRealName = useSetting('UI_Use_Real_Name');
	const nameColumn = useRealName ? 'fname' : 'name';
	const isGrouping = showUnread || showFavorites || groupByType;

	// It changes with the workspace, and the store tells each step of that.
	const workspace = useAppSelector(() => database.active);

	const rooms = useMemo(() => {
		const order = sortBy === SortBy.Alphabetical ? Q.sortBy(nameColumn, Q.asc) : Q.sortBy('room_updated_at', Q.desc);
		return workspace
			?.get(SUBSCRIPTIONS_TABLE)
			.query(Q.where('archived', false), Q.where('open', true), order)
			.observeWithColumns(isGrouping ? GROUPING_COLUMNS : ['on_hold']);
	}, [workspace, sortBy, nameColumn, isGrouping]);

	const [found, setFound] = useState<{ by: typeof rooms; rooms: Subscription[] }>();
	useLayoutEffect(() => {
		const observed = rooms?.subscribe(result => setFound({ by: rooms, rooms: result }));
		return () => observed?.unsubscribe();
	}, [rooms]);

	const current = found && found.by === rooms ? found.rooms : undefined;
	const subscriptions = useMemo(
		() => groupRooms(current ?? [], { isAgent, showUnread, showFavorites, groupByType }),
		[current, isAgent, showUnread, showFavorites, groupByType]
	);
	return { subscriptions, loading: !current };
}
