/*
 * Checks which room a press means when the list has changed around it. Each test renders the hook
 * with one list, rerenders it with others, and then plays a press by calling notePress and meant
 * as the list would. The clock is faked, since the hook decides by how long ago a list was
 * replaced and how long the press took.
 */
import { renderHook } from '@testing-library/react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { ListedRoom } from '@/containers/RoomItem';
import { goesToLatest } from '@/platform/input/pressTarget';
import type { RoomsListEntry } from './groupRooms';
import { useStoodThere } from './useStoodThere';

/**
 * The hook compares rooms by their rid alone, so nothing else is filled in.
 */
const room = (rid: string) => ({ rid }) as ListedRoom;
const [ida, max, zoe] = [room('ida'), room('max'), room('zoe')];
const [unread, chats]: RoomsListEntry[] = [
	{ rid: 'Unread', separator: true },
	{ rid: 'Chats', separator: true }
] as const;
const scrolledTo = (y: number) =>
	({ nativeEvent: { contentOffset: { y } } }) as NativeSyntheticEvent<NativeScrollEvent>;

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

const before = [ida, max, zoe];
const grouped = [chats, ida, max, zoe] as RoomsListEntry[];
// Each row gives the lists in turn, the wait after each change, the scroll offset, the room hit
// and the room meant. In the first, ida is hit at index 1, where max stood before. In the fourth,
// the press comes 600 ms after the first change, so just the list replaced 200 ms ago counts, and
// max stood at its index 0. In the last, one heading stood above index 3 and now two do, so the
// press means nothing.
test.each<[string, RoomsListEntry[][], number, number, ListedRoom, ListedRoom | undefined]>([
	['a list that has just changed', [before, [zoe, ida, max]], 100, 0, ida, max],
	['a list that has changed a while ago', [before, [zoe, ida, max]], 400, 0, ida, ida],
	['a list that has been scrolled', [before, [zoe, ida, max]], 100, 200, ida, ida],
	['a list that goes on changing', [before, [max, ida, zoe], [max, zoe, ida], [zoe, max, ida]], 200, 0, zoe, max],
	['a list that has only just been filled', [[], grouped], 100, 0, zoe, zoe],
	['a room that has come up for one that is gone', [before, [ida, zoe]], 100, 0, zoe, undefined],
	[
		'a room under a heading that has just come',
		[grouped, [unread, zoe, chats, ida, max] as RoomsListEntry[]],
		100,
		0,
		ida,
		undefined
	]
])('a press on %s means what could be seen', (_, [first = [], ...later], wait, y, hit, expected) => {
	const { result, rerender } = renderHook(useStoodThere, { initialProps: first });
	for (const entries of later) {
		rerender(entries);
		jest.advanceTimersByTime(wait);
	}
	// The offset has to be known before the press is noted, which compares it with the one at the
	// time of the change.
	result.current.onScroll(scrolledTo(y));
	result.current.notePress();
	expect(result.current.meant(hit)).toBe(expected);
});

test('a list that has changed while it was scrolled down, or under the finger, opens what could be seen, too', () => {
	const { result, rerender } = renderHook(useStoodThere, { initialProps: before });
	// Scrolling comes before the change here, so the old list is remembered with offset 200 and
	// still matches at the press.
	result.current.onScroll(scrolledTo(200));
	rerender([zoe, ida, max]);
	result.current.notePress();
	expect(result.current.meant(ida)).toBe(max);

	jest.advanceTimersByTime(400);
	result.current.notePress();
	rerender([max, zoe, ida]);
	// Where a press goes to the latest list, it hits max at index 0, where zoe was seen. Elsewhere
	// it hits zoe itself, as in the list it began on.
	expect(result.current.meant(goesToLatest ? max : zoe)).toBe(zoe);
});

test('a key opens the room that it is on, also after a swipe', () => {
	const { result, rerender } = renderHook(useStoodThere, { initialProps: before });
	rerender([zoe, ida, max]);
	result.current.notePress();
	// This is longer than the longest press, so the noted one is taken for a swipe and dropped.
	// Otherwise ida at index 1 would mean max.
	jest.advanceTimersByTime(5000);
	expect(result.current.meant(ida)).toBe(ida);
});
