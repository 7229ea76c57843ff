import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';

/** What the bar of a running call takes at the top of the window. Without a call it is nothing. */
export const useBarHeight = create(() => ({ height: 0 }));

/** Where banners begin. One that comes in must not lie on "End" just as somebody hangs up. */
export function useTopOfBanners(): number {
	const { top } = useSafeAreaInsets();
	return Math.max(
		top,
		useBarHeight(({ height }) => height)
	);
}
