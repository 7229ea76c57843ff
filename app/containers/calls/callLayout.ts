import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { MIN_WIDTH_MASTER_DETAIL_LAYOUT } from '@/theme/sizes';

/** How long the controls of a call take to come and go, in milliseconds. */
export const CONTROLS_ANIMATION_DURATION = 300;

/** That of a phone on its side. */
export const LOW_WINDOW = 480;

/** Whether the controls of a call stand beside each other, on whatever device. */
export function useCallLayoutMode(): { readonly layoutMode: 'wide' | 'narrow' } {
	const { width } = useResponsiveLayout();
	return { layoutMode: width >= MIN_WIDTH_MASTER_DETAIL_LAYOUT ? 'wide' : 'narrow' };
}
