import { useEffect } from 'react';
import { showErrorAlert } from '@/helpers/alerts';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, isInviteSubscription } from '@/helpers/rooms';
import i18n from '@/i18n';
import EventEmitter from '@/lib/EventEmitter';
import { NavigationService } from '@/lib/navigation/navigationService';
import { SubscriptionType } from '@/store/enums';
import type { Room } from './useRoom';

/** Closes the room when the user has lost it, and tells them why. Its threads, whose screens lie above it, close with it. */
export function useLeaveWhenRemoved(room: Room, tmid?: string): void {
	const isMasterDetail = useMasterDetail();
	useEffect(() => {
		if (tmid) return;
		const handleRoomRemoved = ({ rid }: { readonly rid: string }) => {
			if (rid !== room.rid) return;
			NavigationService.popToTop(isMasterDetail);
			// Who has turned down an invitation knows.
			if (room.t === SubscriptionType.OMNICHANNEL || isInviteSubscription(room)) return;
			showErrorAlert(i18n.t('You_were_removed_from_channel', { channel: getRoomTitle(room) }), i18n.t('Oops'));
		};
		EventEmitter.addEventListener('ROOM_REMOVED', handleRoomRemoved);
		return () => EventEmitter.removeListener('ROOM_REMOVED', handleRoomRemoved);
	}, [room, tmid, isMasterDetail]);
}
