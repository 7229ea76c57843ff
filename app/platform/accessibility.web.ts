/**
 * A page can't know whether a screen reader is on. It counts as off, so that nobody meets the arrangements made
 * for one by accident; everything stays reachable for a reader through roles, names and the live region.
 */
import { getTestDouble, offerToTests } from './testDoubles';

interface ScreenReader {
	isOn: boolean;
}

const TIME_TO_READ = 5000;
const listeners = new Set<(on: boolean) => void>();

/** Has the screen reader speak a text that nothing on the screen holds. */
export function announce(text: string): void {
	const line = document.createElement('p');
	line.textContent = text;
	getLiveRegion().append(line);
	window.setTimeout(() => line.remove(), TIME_TO_READ);
}

export async function isScreenReaderEnabled(): Promise<boolean> {
	return getTestDouble<ScreenReader>('screenReader')?.isOn ?? false;
}

export function onScreenReaderChange(listener: (on: boolean) => void): () => void {
	listeners.add(listener);
	return () => listeners.delete(listener);
}

offerToTests('reportScreenReader', (on: boolean) => {
	for (const listener of [...listeners]) listener(on);
});

/** Moves the screen reader to a mounted component, given by its ref's value. */
export function focusForScreenReader(target: unknown): void {
	if (!(target instanceof HTMLElement)) return;
	// Whoever presses Enter once too often mustn't press the heading that has just come up.
	const stop = target.closest<HTMLElement>('[role="heading"]') ?? target;
	// A field or a button can be focused as it is, and stays in the Tab key's order.
	if (stop.tabIndex < 0) stop.tabIndex = -1;
	stop.focus();
}

// Screen readers speak what comes into a region that they know, not what is there when the region appears.
getLiveRegion();

function getLiveRegion(): HTMLElement {
	const existing = document.getElementById('announcements');
	if (existing) return existing;
	const region = document.createElement('div');
	region.id = 'announcements';
	region.setAttribute('role', 'log');
	region.setAttribute('aria-live', 'polite');
	region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%);white-space:nowrap';
	document.body.append(region);
	return region;
}
