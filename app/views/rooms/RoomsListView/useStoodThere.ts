import { useLayoutEffect, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { firstMoment } from '@/platform/input/firstMoment';
import { type GroupHeader, isGroupHeader } from './groupRooms';

/** Nobody has seen yet what has changed so lately, in milliseconds. */
const UNSEEN = 300;
/** What takes longer has become something else: a long press, a swipe, or a scroll. */
const LONGEST_PRESS = 1000;

interface Entry {
	readonly rid: string;
}

type Entries<Room extends Entry> = readonly (Room | GroupHeader)[];

/**
 * Rooms overtake each other whenever somebody writes. A press on one that has only just come up under the finger means the
 * one that stood there: what is written next would go to somebody else.
 */
export function useStoodThere<Room extends Entry>(entries: Entries<Room>) {
	const [list] = useState(() => followList(entries));
	useLayoutEffect(() => list.show(entries), [list, entries]);
	return list;
}

function followList<Room extends Entry>(current: Entries<Room>) {
	/** What it has been lately, the oldest first. */
	let past: { readonly entries: Entries<Room>; readonly until: number }[] = [];
	let offset = 0;
	let press: { readonly entries: Entries<Room>; readonly seen: Entries<Room>; readonly at: number } | undefined;

	const recent = () => past.filter(({ until }) => performance.now() - until < firstMoment(UNSEEN));
	return {
		show(entries: Entries<Room>): void {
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
		meant(room: Room): Room | undefined {
			const begun = press;
			press = undefined;
			// Keys and screen readers press the room that they have named.
			if (!begun || performance.now() - begun.at > LONGEST_PRESS) return room;
			const place = begun.entries.findIndex(({ rid }) => rid === room.rid);
			const headingsAbove = (entries: Entries<Room>) => entries.slice(0, place).filter(isGroupHeader).length;
			if (headingsAbove(begun.seen) !== headingsAbove(begun.entries)) return undefined;
			const stoodThere = current.find(({ rid }) => rid === begun.seen[place]?.rid);
			return stoodThere && !isGroupHeader(stoodThere) ? stoodThere : undefined;
		}
	};
}
