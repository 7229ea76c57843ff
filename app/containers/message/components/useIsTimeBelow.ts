import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useInRow } from '../messageStore';

/** In such a window a name and a date have no room beside each other, at the usual text size. */
const NARROW = 400;

/** Whether the time has a line of its own: for large letters, or when it comes with its date in a narrow window. */
export function useIsTimeBelow(): boolean {
	const { width, fontScale, isLargeFontScale } = useResponsiveLayout();
	const isDated = useInRow((_item, { timeFormat = '' }) => /[YDl]|LL/.test(timeFormat));
	return isLargeFontScale || (isDated && width < NARROW * fontScale);
}
