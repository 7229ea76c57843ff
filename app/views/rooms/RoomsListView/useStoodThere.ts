import { useLayoutEffect, useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { ListedRoom } from '@/containers/RoomItem';
import { firstMoment } from '@/platform/input/firstMoment';
import { isGroupHeader, type RoomsListEntry } from './groupRooms';

/** Nobody has seen yet what has changed so lately, in milliseconds. */
const UNSEEN = 300;

type Entries = readonly RoomsListEntry[];

/**
 * Rooms overtake each other whenever somebody writes. A press on one that has only just come up under the finger means the
 * one that stood there: what is written next would go to somebody else.
 */
export function useStoodThere(entries: Entries) {
	const order = useRef({ entries, before: entries, changedAt: Number.NEGATIVE_INFINITY });
	useLayoutEffect(() => {
		const { current } = order;
		if (current.entries === entries) return;
		const changedAt = performance.now();
		const before = changedAt - current.changedAt < firstMoment(UNSEEN) ? current.before : current.entries;
		order.current = { entries, before, changedAt };
	}, [entries]);

	const [handlers] = useState(() => {
		let offset = 0;
		let pressed: typeof order.current | undefined;
		return {
			/** A page that has been scrolled keeps in its place what is in sight. */
			onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
				offset = nativeEvent.contentOffset.y;
			},
			/** To be called when a press begins, wherever in the list. It takes the press from nobody. */
			notePress: () => {
				const isUnseen = offset <= 0 && performance.now() - order.current.changedAt < firstMoment(UNSEEN);
				pressed = isUnseen ? order.current : undefined;
				return false;
			},
			/** Nothing where no room stood, or one that has gone. */
			meant: (room: ListedRoom): ListedRoom | undefined => {
				if (!pressed) return room;
				const stoodThere = pressed.before[pressed.entries.findIndex(({ rid }) => rid === room.rid)];
				pressed = undefined;
				const isHere = stoodThere && order.current.entries.includes(stoodThere);
				return isHere && !isGroupHeader(stoodThere) ? stoodThere : undefined;
			}
		};
	});
	return handlers;
}
