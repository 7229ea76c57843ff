import type { View } from 'react-native';

/** Of a view that has just been laid out, so that what depends on it is drawn right in the same frame. */
export function widthOf(view: View | null): number {
	let measured = 0;
	// The answer comes before the call ends.
	view?.measure((_x, _y, width) => {
		measured = width;
	});
	return measured;
}
