/**
 * Who presses twice means what stood there at first, not what the first press has brought up under the finger: a sheet, a
 * further screen, or another button in the same place.
 */
import { useEffect, useState } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { getTestDouble } from '../testDoubles';

/** A finger doesn't hit the same point twice. */
const SAME_PLACE = 30;
/** Nobody has read a button that has only just come up, except for a test that drives the whole app. */
const firstMoment = (usual = 500): number => getTestDouble<{ firstMoment: number }>('presses')?.firstMoment ?? usual;
/** What comes up by itself does so while a finger may already be on its way to what lies below. */
const ON_ITS_WAY = 300;
/** Some people press again when nothing seems to happen. */
const PATIENCE = 1000;

/** Leads out of a screen, or out of a whole form. */
export type WayOut = 'back' | 'close';

const NONE: { x: number; y: number; at: number; wayOut?: WayOut } = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY };
let last = NONE;
/** One that is gone back to was drawn long ago, but lay under the first press. */
let screenCameAt = Number.NEGATIVE_INFINITY;

interface Place {
	readonly pageX: number;
	readonly pageY: number;
}

type IsTooEarly = (press: Place | { readonly nativeEvent: Place }, wayOut?: WayOut) => boolean;

/** Tells of each press on an element whether it is too early for what the element does. */
export function useFirstMoment(): IsTooEarly {
	const [isTooEarly] = useState(beginFirstMoment);
	return isTooEarly;
}

type Press = ((event: GestureResponderEvent) => void) | null;

interface Presses {
	readonly onPress?: Press;
	readonly onPressIn?: Press;
	readonly onLongPress?: Press;
}

/** What an element does when it is pressed, except for presses that are meant for what stood there before. */
export function useMeantPresses({ onPress, onPressIn, onLongPress }: Presses, wayOut?: WayOut): Presses {
	const isTooEarly = useFirstMoment();
	const unlessTooEarly = (act: Press | undefined) =>
		act && ((event: GestureResponderEvent) => void (isTooEarly(event, wayOut) || act(event)));
	return {
		onPress: unlessTooEarly(onPress),
		onPressIn: unlessTooEarly(onPressIn),
		onLongPress:
			onLongPress &&
			(event => {
				forgetLastPress();
				onLongPress(event);
			})
	};
}

/** The same for what React doesn't draw. To be called when it comes up. */
export function beginFirstMoment(): IsTooEarly {
	const cameUpAt = performance.now();
	return (press, wayOut) => {
		const { pageX: x, pageY: y } = 'nativeEvent' in press ? press.nativeEvent : press;
		const at = performance.now();
		// Keys and screen readers press nowhere.
		const isSamePlace = !!x && !!y && Math.hypot(x - last.x, y - last.y) < SAME_PLACE;
		const since = Math.max(cameUpAt, screenCameAt);
		const isNew = since >= last.at && at - since < firstMoment();
		// Who goes back twice means both.
		const goesOn = last.wayOut === 'back' && !!wayOut;
		if (isSamePlace && isNew && !goesOn && at - last.at < PATIENCE) return true;
		last = { x, y, at, wayOut };
		return false;
	};
}

/** Whether nobody can have seen yet what has come up by itself at the given time. */
export const isUnseen = (since: number): boolean => performance.now() - since < firstMoment(ON_ITS_WAY);

/**
 * For what comes up by itself above something else, as when somebody calls. True in its first moment: whoever presses there
 * by then has aimed at what lies below, and the press has to reach that.
 */
export function useUnseen(): boolean {
	const [isUnseen, setUnseen] = useState(() => firstMoment() > 0);
	useEffect(() => {
		const timer = setTimeout(setUnseen, firstMoment(), false);
		return () => {
			clearTimeout(timer);
			// What lay below comes in sight, and isn't meant by a second press.
			noteScreen();
		};
	}, []);
	return isUnseen;
}

/** To be called when another screen comes in sight. */
export function noteScreen(): void {
	screenCameAt = performance.now();
}

/** Whoever has written something since the last press, or pressed long, means what came up by it. */
export function forgetLastPress(): void {
	last = NONE;
}
