import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { ZoomInput } from './zoomInputTypes';

const KEY_FACTOR = 1.5;
const KEY_STEP = 60;

/** A notch of a wheel is about 100 points; two fingers on a touchpad send far smaller steps, with the Control key. */
const WHEEL_SPEED = 0.002;
const TOUCHPAD_SPEED = 0.01;

/** The keys work while the focus is in the box. */
export function useZoomInput(box: RefObject<unknown>, { zoomBy, moveBy, reset }: ZoomInput): void {
	const onWheel = useEffectEvent((event: WheelEvent, { left, top, width, height }: DOMRect) => {
		const factor = Math.exp(-event.deltaY * (event.ctrlKey ? TOUCHPAD_SPEED : WHEEL_SPEED));
		zoomBy(factor, event.clientX - left - width / 2, event.clientY - top - height / 2);
	});

	const onKey = useEffectEvent((key: string): boolean => {
		const actions: Readonly<Record<string, () => void>> = {
			'+': () => zoomBy(KEY_FACTOR),
			'=': () => zoomBy(KEY_FACTOR),
			'-': () => zoomBy(1 / KEY_FACTOR),
			'0': reset,
			ArrowLeft: () => moveBy(KEY_STEP, 0),
			ArrowRight: () => moveBy(-KEY_STEP, 0),
			ArrowUp: () => moveBy(0, KEY_STEP),
			ArrowDown: () => moveBy(0, -KEY_STEP)
		};
		actions[key]?.();
		return key in actions;
	});

	useEffect(() => {
		const element = box.current;
		if (!(element instanceof HTMLElement)) return undefined;
		const listening = new AbortController();
		const { signal } = listening;
		element.addEventListener(
			'wheel',
			event => {
				// Else the browser zooms the whole page.
				event.preventDefault();
				onWheel(event, element.getBoundingClientRect());
			},
			{ signal, passive: false }
		);
		element.addEventListener(
			'keydown',
			event => {
				if (event.ctrlKey || event.metaKey || event.altKey) return;
				if (onKey(event.key)) event.preventDefault();
			},
			{ signal }
		);
		return () => listening.abort();
	}, [box]);
}
