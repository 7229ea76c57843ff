import { useLayoutEffect, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { isUnseen } from '@/platform/input/firstMoment';
import { goesToLatest } from '@/platform/input/pressTarget';
import { type GroupHeader, isGroupHeader } from './groupRooms';

/** In milliseconds. What takes longer has become something else: a long press, a swipe, or a scroll. */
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
	let past: { readonly entries: Entries<Room>; readonly offset: number; readonly until: number }[] = [];
	let offset = 0;
	let press:
		| { readonly entries: Entries<Room>; readonly seen: Entries<Room>; readonly offset: number; readonly at: number }
		| undefined;

	const recent = () => past.filter(({ until }) => isUnseen(until));
	return {
		show(entries: Entries<Room>): void {
			if (entries === current) return;
			past = [...recent(), { entries: current, offset, until: performance.now() }];
			current = entries;
		},
		/** Where this has changed with the list, a page has kept in its place what was in sight. */
		onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
			offset = nativeEvent.contentOffset.y;
		},
		/** To be called when a press begins, wherever in the list. It takes the press from nobody. */
		notePress(): false {
			const [oldest] = recent();
			const seen = oldest?.offset === offset ? oldest.entries : current;
			press = { entries: current, seen, offset, at: performance.now() };
			return false;
		},
		/** Nothing where a heading stood, or a room that has gone, or where a heading has moved all that follows it by a part of a row. */
		meant(room: Room): Room | undefined {
			const begun = press;
			press = undefined;
			// Keys and screen readers press the room that they have named.
			if (!begun || performance.now() - begun.at > LONGEST_PRESS) return room;
			const pressed = goesToLatest ? current : begun.entries;
			if (pressed === begun.seen || offset !== begun.offset) return room;
			const place = pressed.findIndex(({ rid }) => rid === room.rid);
			const before = begun.seen[place];
			// Nobody aims at an empty place.
			if (!before) return room;
			const headingsAbove = (entries: Entries<Room>) => entries.slice(0, place).filter(isGroupHeader).length;
			if (headingsAbove(begun.seen) !== headingsAbove(pressed)) return undefined;
			const stoodThere = current.find(({ rid }) => rid === before.rid);
			return stoodThere && !isGroupHeader(stoodThere) ? stoodThere : undefined;
		}
	};
}
