import { useMasterDetail } from '@/helpers/masterDetail';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';

/** How wide the rows of a screen are that fills the window of a phone, and a sheet on a wide tablet. */
export function useRowWidth(): number {
	const { width } = useResponsiveLayout();
	return useMasterDetail() ? Math.min(width, sharedStyles.modalFormSheet.width) : width;
}
