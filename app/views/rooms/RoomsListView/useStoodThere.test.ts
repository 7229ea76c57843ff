import { renderHook } from '@testing-library/react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import type { ListedRoom } from '@/containers/RoomItem';
import { useStoodThere } from './useStoodThere';

const [ida, max, zoe] = ['ida', 'max', 'zoe'].map(rid => ({ rid }) as ListedRoom) as [
	ListedRoom,
	ListedRoom,
	ListedRoom
];
const scrolledTo = (y: number) =>
	({ nativeEvent: { contentOffset: { y } } }) as NativeSyntheticEvent<NativeScrollEvent>;

test.each([
	['a list that has just changed', [zoe, ida, max], 100, 0, ida, max],
	['a list that has changed a while ago', [zoe, ida, max], 400, 0, ida, ida],
	['a list that has been scrolled', [zoe, ida, max], 100, 200, ida, ida],
	['a room that has come up for one that is gone', [ida, zoe], 100, 0, zoe, undefined]
])('a press on %s means what could be seen', (_, now, wait, y, hit, expected) => {
	jest.useFakeTimers();
	const { result, rerender } = renderHook(useStoodThere, { initialProps: [ida, max, zoe] });
	rerender(now);
	result.current.onScroll(scrolledTo(y));
	jest.advanceTimersByTime(wait);
	result.current.notePress();
	expect(result.current.meant(hit)).toBe(expected);
	jest.useRealTimers();
});
