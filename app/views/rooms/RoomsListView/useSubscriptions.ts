import { Q } from '@nozbe/watermelondb';
import { useLayoutEffect, useMemo, useState } from 'react';
import database from '@/database/manager';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { SortBy } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { groupRooms, isGroupHeader, type RoomsListEntry } from './groupRooms';

/** What moves a room to another group. Only this and the order make a new list; every row follows its own room. */
const GROUPING_COLUMNS = ['alert', 'hide_unread_status', 'on_hold', 'f'];

type Entries = readonly RoomsListEntry<Subscription>[];

/** The user's open rooms, in the order and the groups of their choice, as they change. */
export function useSubscriptions(): { subscriptions: Entries; loading: boolean } {
	const { sortBy, showUnread, showFavorites, groupByType } = useAppSelector(state => state.sortPreferences);
	const isAgent = useAppSelector(state => !!getUserSelector(state).roles?.includes('livechat-agent'));
	const useRealName = useSetting('UI_Use_Real_Name');
	const nameColumn = useRealName ? 'fname' : 'name';

	// It changes with the workspace, and the store tells each step of that.
	const workspace = useAppSelector(() => database.active);

	const list = useMemo(() => {
		const order = sortBy === SortBy.Alphabetical ? nameColumn : 'room_updated_at';
		const isGrouping = showUnread || showFavorites || groupByType;
		return {
			// Without an order of its own the database needn't read all rooms again whenever one of them changes.
			rooms: workspace
				?.get(SUBSCRIPTIONS_TABLE)
				.query(Q.where('archived', false), Q.where('open', true))
				.observeWithColumns([order, ...(isGrouping ? GROUPING_COLUMNS : ['on_hold'])]),
			entriesOf: (rooms: readonly Subscription[]): Entries =>
				groupRooms(order === 'room_updated_at' ? latestFirst(rooms) : byName(rooms, order), {
					isAgent,
					showUnread,
					showFavorites,
					groupByType
				})
		};
	}, [workspace, sortBy, nameColumn, isAgent, showUnread, showFavorites, groupByType]);

	const [shown, setShown] = useState<{ of: typeof list; entries: Entries }>();
	useLayoutEffect(() => {
		const observed = list.rooms?.subscribe(rooms => {
			const entries = list.entriesOf(rooms);
			setShown(before => (before?.of === list && isSame(before.entries, entries) ? before : { of: list, entries }));
		});
		return () => observed?.unsubscribe();
	}, [list]);

	const current = shown?.of === list ? shown.entries : undefined;
	return { subscriptions: current ?? NONE, loading: !current };
}

const NONE: Entries = [];

// The columns' own values: a getter of the model costs more than all the rest of comparing.
const columnOf = ({ _raw }: Subscription, column: string): unknown =>
	(_raw as Readonly<Record<string, unknown>>)[column];

const latestFirst = (rooms: readonly Subscription[]): Subscription[] =>
	[...rooms].sort(
		(one, other) => Number(columnOf(other, 'room_updated_at')) - Number(columnOf(one, 'room_updated_at'))
	);

function byName(rooms: readonly Subscription[], column: 'name' | 'fname'): Subscription[] {
	// Not every room has a second name.
	const nameOf = (room: Subscription) => String(columnOf(room, column) || columnOf(room, 'name') || '');
	return rooms
		.map(room => ({ room, place: placeOf(nameOf(room)) }))
		.sort((one, other) => (one.place < other.place ? -1 : Number(one.place > other.place)))
		.map(({ room }) => room);
}

/**
 * By which names sort as people expect: "Über" stands beside "under". A phone takes long to compare thousands of names by the
 * rules of its language, and this list is made anew with many changes.
 */
const placeOf = (name: string): string => name.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

const isSame = (before: Entries, entries: Entries): boolean =>
	before.length === entries.length &&
	before.every((entry, index) => {
		const now = entries[index];
		return entry === now || (!!now && isGroupHeader(entry) && isGroupHeader(now) && entry.rid === now.rid);
	});
