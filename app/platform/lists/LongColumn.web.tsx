/**
 * A column that is too long to be drawn at once. The browser lays out only the parts near to what is seen, and tells
 * which ones these are; the others are empty boxes until then.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import type { LongColumnProps } from './longColumnTypes';

/** Not every browser tells. */
const isTold = typeof ContentVisibilityAutoStateChangeEvent === 'function';

const ESTIMATED_HEIGHT = 800;

export function LongColumn({ parts }: LongColumnProps) {
	const column = useRef<HTMLDivElement>(null);
	const [drawn, setDrawn] = useState<ReadonlySet<number>>(new Set());

	useLayoutEffect(() => {
		const boxes = column.current;
		if (!boxes || !isTold) return;
		const look = (event: Event) => {
			const { target: box, skipped } = event as ContentVisibilityAutoStateChangeEvent;
			// A part may hold a column of its own.
			if (!(box instanceof Element) || box.parentElement !== boxes) return;
			if (skipped) waiting.delete(box);
			else drawInTurn(box, () => setDrawn(before => new Set(before).add([...boxes.children].indexOf(box))));
		};
		boxes.addEventListener('contentvisibilityautostatechange', look);
		return () => {
			boxes.removeEventListener('contentvisibilityautostatechange', look);
			for (const box of boxes.children) waiting.delete(box);
		};
	}, []);

	return (
		<div ref={column}>
			{parts.map((part, index) => {
				const isDrawn = drawn.has(index) || !isTold;
				return (
					<div key={part.key} style={isDrawn ? boxStyle : emptyBoxStyle}>
						{isDrawn && part}
					</div>
				);
			})}
		</div>
	);
}

const boxStyle = { contentVisibility: 'auto', containIntrinsicBlockSize: `auto ${ESTIMATED_HEIGHT}px` } as const;
const emptyBoxStyle = { ...boxStyle, height: ESTIMATED_HEIGHT };

/** What is to be drawn, of all columns of the page. */
const waiting = new Map<Element, () => void>();
let isDrawing = false;

/** One in each frame, so that the page keeps answering. */
function drawInTurn(box: Element, draw: () => void): void {
	waiting.set(box, draw);
	if (isDrawing) return;
	isDrawing = true;
	requestAnimationFrame(drawNearest);
}

function drawNearest(): void {
	const [nearest] = [...waiting].sort(([one], [other]) => toMiddle(one) - toMiddle(other));
	isDrawing = !!nearest;
	if (!nearest) return;
	const [box, draw] = nearest;
	waiting.delete(box);
	draw();
	requestAnimationFrame(drawNearest);
}

function toMiddle(box: Element): number {
	const { top, bottom } = box.getBoundingClientRect();
	const middle = window.innerHeight / 2;
	return Math.max(top - middle, middle - bottom, 0);
}
