import { hide, preventAutoHideAsync, setOptions } from 'expo-splash-screen';

/** Keeps the system's launch screen until `hideBootSplash`, instead of until the first frame. */
export function keepBootSplash(): void {
	// It fails when the window is already gone; then there is nothing to keep.
	preventAutoHideAsync().catch(() => {});
}

export function hideBootSplash({ fade = false }: { fade?: boolean } = {}): void {
	setOptions({ fade, duration: fade ? 400 : 0 });
	hide();
}
