import { type UIEvent, useImperativeHandle, useRef } from 'react';
import type { PagerProps } from './pagerTypes';

export type { PagerHandle } from './pagerTypes';

/** Pages side by side, one in sight, between which the user swipes. The others are out of reach for the keyboard. */
export function Pager({ ref, pages, index, onIndexChange }: PagerProps) {
	const scroller = useRef<HTMLDivElement>(null);
	useImperativeHandle(ref, () => ({
		show(next) {
			const page = scroller.current?.children[next];
			// Also right where the first page stands on the right, and later ones have negative places.
			if (scroller.current && page instanceof HTMLElement) scroller.current.scrollLeft = page.offsetLeft;
		}
	}));

	function follow({ currentTarget: { scrollLeft, clientWidth } }: UIEvent<HTMLElement>): void {
		const next = clientWidth > 0 ? Math.round(Math.abs(scrollLeft) / clientWidth) : index;
		if (next !== index) onIndexChange(next);
	}

	return (
		<div ref={scroller} onScroll={follow} style={scrollerStyle}>
			{pages.map((page, place) => (
				<div key={page.key} inert={place !== index} style={pageStyle}>
					{page}
				</div>
			))}
		</div>
	);
}

const scrollerStyle = {
	position: 'relative',
	display: 'flex',
	flex: 1,
	minHeight: 0,
	overflowX: 'auto',
	overflowY: 'hidden',
	scrollSnapType: 'x mandatory',
	scrollbarWidth: 'none'
} as const;

const pageStyle = {
	display: 'flex',
	flexDirection: 'column',
	flex: '0 0 100%',
	minWidth: 0,
	scrollSnapAlign: 'start',
	scrollSnapStop: 'always'
} as const;
