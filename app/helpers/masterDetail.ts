/**
 * On a wide tablet the rooms list stays beside the open room, and forms open as sheets. A phone keeps its one
 * column, however wide it is held. What is open above the rooms, such as a form, would begin anew in the other layout, and so
 * would a voice message that is being recorded: the layout follows the window only once that is done.
 */
import { keptLayout } from '@/lib/navigation/layouts';
import { isTablet } from '@/platform/device';
import { getWindowMetrics, useWindowMetrics } from '@/platform/window/windowMetrics';
import { MIN_WIDTH_MASTER_DETAIL_LAYOUT } from '@/theme/sizes';

function computeMasterDetail(width: number): boolean {
	const kept = keptLayout();
	return kept ? kept === 'MasterDetailStack' : isTablet && width > MIN_WIDTH_MASTER_DETAIL_LAYOUT;
}

export function useMasterDetail(): boolean {
	return computeMasterDetail(useWindowMetrics().width);
}

/** For code outside the view tree: the layout at this moment. */
export function getIsMasterDetail(): boolean {
	return computeMasterDetail(getWindowMetrics().width);
}
