import type { GestureResponderEvent } from 'react-native';
import { DOUBLE_PRESS } from './constants';

/** A finger doesn't hit the same point twice. */
const SAME_PLACE = 24;

let last = { button: '', at: Number.NEGATIVE_INFINITY, x: 0, y: 0 };

/**
 * Whether a press is the second one on a button that has made way for this one. Who presses twice to send a text doesn't
 * want to record, and who presses twice to listen to a recording doesn't want to send it.
 */
export function isMeantForOther(button: string, { nativeEvent }: GestureResponderEvent): boolean {
	const { pageX: x, pageY: y } = nativeEvent;
	const at = performance.now();
	// Keys and screen readers press nowhere.
	const isSamePlace = !!x && !!y && Math.hypot(x - last.x, y - last.y) < SAME_PLACE;
	if (isSamePlace && button !== last.button && at - last.at < DOUBLE_PRESS) return true;
	last = { button, at, x, y };
	return false;
}
