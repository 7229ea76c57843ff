import { useMasterDetail } from '@/helpers/masterDetail';
import { NavigationService } from '@/lib/navigation/navigationService';

/** Leaves the list for the room below it, which then finds the message, also within one of its threads. */
export function useJumpFromList(): (messageId: string) => void {
	const isMasterDetail = useMasterDetail();
	return jumpToMessageId => {
		NavigationService.popToRoom(isMasterDetail);
		NavigationService.setParams({ jumpToMessageId });
	};
}
