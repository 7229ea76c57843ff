/** The banner that lies over the app. There is one at a time, and a new one takes the place of the one before. */
import type { ReactNode } from 'react';
import { create } from 'zustand';

export interface BannerOptions {
	readonly content: ReactNode;
	/** In milliseconds. */
	readonly duration: number;
	/** Whether a press anywhere on it closes it. */
	readonly hideOnPress: boolean;
	readonly swipeEnabled: boolean;
	/** Something has gone wrong. */
	readonly isWarning?: boolean;
}

export interface ShownBanner extends BannerOptions {
	/** Each comes in by itself, also one that follows at once. */
	readonly key: number;
}

export const useBanner = create<{ readonly banner: ShownBanner | null }>(() => ({ banner: null }));

let lastKey = 0;

export function showBanner(banner: BannerOptions): void {
	const { banner: shown } = useBanner.getState();
	if (shown && weightOf(banner) < weightOf(shown)) return;
	useBanner.setState({ banner: { ...banner, key: ++lastKey } });
}

/**
 * One that can't be swiped away waits for an answer. That, and word of what has failed, must not be lost on somebody to whom
 * many people write.
 */
function weightOf({ swipeEnabled, isWarning }: BannerOptions): number {
	if (!swipeEnabled) return 2;
	return isWarning ? 1 : 0;
}

export function hideNotification(): void {
	useBanner.setState({ banner: null });
}
