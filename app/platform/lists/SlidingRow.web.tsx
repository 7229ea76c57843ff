import { type CSSProperties, type PointerEvent, type RefObject, useRef, useState } from 'react';
import { makeMutable, type SharedValue, withSpring } from 'react-native-reanimated';
import { ignoreClickOfDrag } from '../input/dragClick';
import type { SlidingRowProps, SlidRow } from './slidingRowTypes';

/**
 * A row that a finger or a mouse can push sideways. Long lists come and go with each search, and hardly one of their rows
 * is ever pushed. So a row is no more than an element here until its first drag.
 */
export function SlidingRow({ enabled, limit, onRelease, behind, children }: SlidingRowProps) {
	const element = useRef<HTMLDivElement>(null);
	const [row] = useState(() => new Slide());
	const [offset, setOffset] = useState<SharedValue<number>>();

	const move = (event: PointerEvent<HTMLElement>) => {
		if (row.isDragBegun(event)) {
			// A mouse may be let go outside of the window.
			event.currentTarget.setPointerCapture(event.pointerId);
			ignoreClickOfDrag();
			setOffset(row.makeOffset(element));
		}
		row.follow(event, limit);
	};
	const release = (event: PointerEvent) => row.release(event, onRelease);
	const drag = { onPointerDown: row.press, onPointerMove: move, onPointerUp: release, onPointerCancel: release };
	return (
		<>
			{offset && behind(offset, row)}
			<div ref={element} {...(enabled && drag)} style={enabled ? draggable : still}>
				{children(row)}
			</div>
		</>
	);
}

/** So far sideways it is a drag, and so far up or down it is none any more. */
const DRAG = 10;
const SCROLL = 20;

const spring = { overshootClamping: true };

class Slide implements SlidRow {
	private rest = 0;
	private offset?: SharedValue<number>;
	/** Where the pointer was pressed. */
	private pressed?: { x: number; y: number };
	/** Where it was when the row began to follow it. */
	private start?: number;

	readonly isOpen = () => this.rest !== 0;
	readonly close = () => this.settle(0);

	readonly press = ({ isPrimary, button, clientX: x, clientY: y }: PointerEvent) => {
		if (isPrimary) this.pressed = button === 0 ? { x, y } : undefined;
	};

	isDragBegun({ isPrimary, buttons, clientX, clientY }: PointerEvent): boolean {
		if (!isPrimary || !this.pressed || this.start !== undefined) return false;
		const { x, y } = this.pressed;
		// It may have been let go over another row.
		if (!buttons || Math.abs(clientY - y) > SCROLL) this.pressed = undefined;
		else if (Math.abs(clientX - x) > DRAG) this.start = clientX;
		return this.start !== undefined;
	}

	follow({ isPrimary, clientX }: PointerEvent, limit: number): void {
		if (!isPrimary || !this.offset || this.start === undefined) return;
		this.offset.value = Math.min(this.rest + clientX - this.start, limit);
	}

	release({ isPrimary, clientX }: PointerEvent, restAfter: SlidingRowProps['onRelease']): void {
		if (!isPrimary) return;
		const { start } = this;
		this.pressed = undefined;
		this.start = undefined;
		if (start !== undefined) this.settle(restAfter(this.rest, clientX - start));
	}

	makeOffset({ current: row }: RefObject<HTMLElement | null>): SharedValue<number> {
		if (!this.offset) {
			this.offset = makeMutable(0);
			this.offset.addListener(0, offset => {
				if (row) row.style.transform = offset ? `translateX(${offset}px)` : '';
			});
		}
		return this.offset;
	}

	private settle(rest: number): void {
		this.rest = rest;
		if (this.offset) this.offset.value = withSpring(rest, spring);
	}
}

const still: CSSProperties = { display: 'flex', flexDirection: 'column', position: 'relative' };
/** Up and down the list scrolls. */
const draggable: CSSProperties = { ...still, touchAction: 'pan-y', userSelect: 'none', WebkitUserSelect: 'none' };
