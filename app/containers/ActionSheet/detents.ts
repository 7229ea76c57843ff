/** How high the action sheet stands. A detent is a resting height as a fraction of the window's height. */
import { useMemo } from 'react';
import { roundToPixel, useWindowMetrics } from '@/platform/window/windowMetrics';

/** A fraction of the window's height, or a percentage such as "50%". */
export type Snap = number | string;

const ACTION_SHEET_ITEM_HEIGHT = 48;
export const HANDLE_HEIGHT = 28;

const HIGHEST = 0.75;
const SMALLEST = 0.15;
/** A list that would stand higher than this scrolls. */
const SCROLLING_FROM = 0.6;
const SCROLLING_DETENTS = [0.5, HIGHEST];
const SEPARATOR_ALLOWANCE = 0.5;
const MOST_SNAPS = 3;
const UNREADABLE_SNAP = 0.5;

interface SheetMeasures {
	windowHeight: number;
	itemHeight: number;
	optionsLength?: number;
	snaps?: Snap[];
	headerHeight?: number;
	hasCancel?: boolean;
	/** The measured height of custom content, 0 as long as it isn't known. */
	contentHeight: number;
}

interface SheetSize {
	/** In ascending order. */
	detents: number[];
	/** What content may take at most unless the caller has asked for more by `snaps`. */
	maxHeight: number;
	scrollEnabled: boolean;
}

/** How high the content of a sheet may be before it scrolls, where the caller asks for no height. */
export const heightForContent = (windowHeight: number): number => HIGHEST * windowHeight - HANDLE_HEIGHT;

/** Rows grow with the whole text size of the user, so that two lines always fit. */
export function useActionSheetItemHeight(): number {
	return roundToPixel(ACTION_SHEET_ITEM_HEIGHT * useWindowMetrics().fontScale);
}

export function useActionSheetDetents(measures: SheetMeasures): SheetSize {
	const { windowHeight, itemHeight, optionsLength, snaps, headerHeight, hasCancel, contentHeight } = measures;
	return useMemo(
		() => sizeSheet({ windowHeight, itemHeight, optionsLength, snaps, headerHeight, hasCancel, contentHeight }),
		[windowHeight, itemHeight, optionsLength, snaps, headerHeight, hasCancel, contentHeight]
	);
}

function sizeSheet({
	windowHeight,
	itemHeight,
	optionsLength = 0,
	snaps = [],
	headerHeight = 0,
	hasCancel = false,
	contentHeight
}: SheetMeasures): SheetSize {
	const maxHeight = HIGHEST * windowHeight;
	if (snaps.length) return { detents: normalizeSnapsToDetents(snaps), maxHeight, scrollEnabled: false };

	if (optionsLength > 0) {
		const frame = HANDLE_HEIGHT + headerHeight + (hasCancel ? itemHeight : 0);
		const estimate = Math.min((itemHeight + SEPARATOR_ALLOWANCE) * optionsLength + frame, maxHeight);
		if (estimate > SCROLLING_FROM * windowHeight) return { detents: SCROLLING_DETENTS, maxHeight, scrollEnabled: true };
		const height = Math.round(itemHeight * optionsLength + frame);
		return { detents: [heightToDetent(height, windowHeight)], maxHeight, scrollEnabled: false };
	}

	const detent = contentHeight > 0 ? heightToDetent(contentHeight + HANDLE_HEIGHT, windowHeight) : 0;
	return { detents: [clamp(detent, SMALLEST, HIGHEST)], maxHeight, scrollEnabled: false };
}

export function normalizeSnapsToDetents(snaps: Snap[]): number[] {
	return snaps
		.slice(0, MOST_SNAPS)
		.map(snap => (typeof snap === 'number' ? fromNumber(snap) : fromPercentage(snap)))
		.sort((a, b) => a - b);
}

function heightToDetent(height: number, windowHeight: number): number {
	return Math.max(0, height / windowHeight);
}

const fromNumber = (snap: number) => (snap > 0 && snap <= 1 ? snap : clamp(snap, 0.1, 1));

function fromPercentage(snap: string): number {
	const [, percentage] = /^\s*(\d+(?:\.\d+)?)\s*%\s*$/.exec(snap) ?? [];
	return percentage ? clamp(Number(percentage) / 100, 0.1, 1) : UNREADABLE_SNAP;
}

const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));
