/** Where a swiped row comes to rest. Offsets and distances count to the right, whichever way the page is read. */
import { ACTION_WIDTH, LONG_SWIPE, SMALL_SWIPE } from '@/containers/swipeDistances';

type LongSwipe = 'read' | 'hide';

interface Release {
	/** The offset at which the row stays: 0 is its place, anything else uncovers its buttons. */
	rest: number;
	/** What a long swipe has asked for. */
	action?: LongSwipe;
}

/** The read button lies before the row's beginning, the other two behind its end. */
export function releaseRow(rest: number, distance: number, isRTL: boolean): Release {
	const offset = rest + distance;
	if (rest === 0) {
		if (offset === 0) return { rest: 0 };
		if (Math.abs(offset) >= LONG_SWIPE) return { rest: 0, action: longSwipe(offset, isRTL) };
		const buttons = offset > 0 === isRTL ? 2 : 1;
		return { rest: Math.sign(offset) * buttons * ACTION_WIDTH };
	}
	const hasCrossed = rest > 0 ? offset > LONG_SWIPE : offset < -LONG_SWIPE;
	if (hasCrossed) return { rest: 0, action: longSwipe(rest, isRTL) };
	const isNearlyClosed = rest > 0 ? offset < SMALL_SWIPE : offset > -2 * SMALL_SWIPE;
	return { rest: isNearlyClosed ? 0 : rest };
}

const longSwipe = (offset: number, isRTL: boolean): LongSwipe => (offset > 0 === isRTL ? 'hide' : 'read');
