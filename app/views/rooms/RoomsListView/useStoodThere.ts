import { useLayoutEffect, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { ListedRoom } from '@/containers/RoomItem';
import { firstMoment } from '@/platform/input/firstMoment';
import { isGroupHeader, type RoomsListEntry } from './groupRooms';

/** Nobody has seen yet what has changed so lately, in milliseconds. */
const UNSEEN = 300;
/** What takes longer has become something else: a long press, a swipe, or a scroll. */
const LONGEST_PRESS = 1000;

type Entries = readonly RoomsListEntry[];

/**
 * Rooms overtake each other whenever somebody writes. A press on one that has only just come up under the finger means the
 * one that stood there: what is written next would go to somebody else.
 */
export function useStoodThere(entries: Entries) {
	const [list] = useState(() => followList(entries));
	useLayoutEffect(() => list.show(entries), [list, entries]);
	return list;
}

function followList(current: Entries) {
	/** What it has been lately, the oldest first. */
	let past: { readonly entries: Entries; readonly until: number }[] = [];
	let offset = 0;
	let press: { readonly entries: Entries; readonly seen: Entries; readonly at: number } | undefined;

	const recent = () => past.filter(({ until }) => performance.now() - until < firstMoment(UNSEEN));
	return {
		show(entries: Entries): void {
			if (entries === current) return;
			past = [...recent(), { entries: current, until: performance.now() }];
			current = entries;
		},
		/** A page that has been scrolled keeps in its place what is in sight. */
		onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
			offset = nativeEvent.contentOffset.y;
		},
		/** To be called when a press begins, wherever in the list. It takes the press from nobody. */
		notePress(): false {
			const seen = offset <= 0 && recent()[0]?.entries;
			press = seen ? { entries: current, seen, at: performance.now() } : undefined;
			return false;
		},
		/** Nothing where no room stood, or one that has gone, or where a heading has moved all that follows it by a part of a row. */
		meant(room: ListedRoom): ListedRoom | undefined {
			const begun = press;
			press = undefined;
			// Keys and screen readers press the room that they have named.
			if (!begun || performance.now() - begun.at > LONGEST_PRESS) return room;
			const place = begun.entries.findIndex(({ rid }) => rid === room.rid);
			const headingsAbove = (entries: Entries) => entries.slice(0, place).filter(isGroupHeader).length;
			const stoodThere = begun.seen[place];
			if (!stoodThere || isGroupHeader(stoodThere) || !current.includes(stoodThere)) return undefined;
			return headingsAbove(begun.seen) === headingsAbove(begun.entries) ? stoodThere : undefined;
		}
	};
}
