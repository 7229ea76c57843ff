import { showActionSheetRef } from '@/containers/ActionSheet';
import { NewMediaCall as NewCallSheet } from '@/containers/NewMediaCall';
import { queryRoom } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getUidDirectMessage } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useAnswer } from '@/lib/react/useAnswer';
import { isInActiveVoipCall, useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { isSelfUserId } from '@/media-signaling/mediaSession';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { placeCall } from './placeCall';
import { useMediaCallPermission } from './useMediaCallPermission';

interface NewMediaCall {
	/** The user may place voice calls. */
	readonly hasMediaCallPermission: boolean;
	readonly isInActiveCall: boolean;
	/** Opens the sheet in which a call begins, with the other person of the room's direct message chosen already. */
	openNewMediaCall(): void;
	/** Calls the other person at once; where there is none the sheet opens. */
	startCallImmediate(): void;
}

/** Calling somebody, from a room or from anywhere else. */
export function useNewMediaCall(rid?: string): NewMediaCall {
	const room = useSubscription(rid);
	const peer = getUidDirectMessage(room);
	const userId = peer && !isSelfUserId(peer) ? peer : null;

	function openNewMediaCall(): void {
		if (isInActiveVoipCall()) return;
		if (userId)
			usePeerAutocompleteStore.getState().setSelectedPeer({ type: 'user', value: userId, label: room?.name ?? '' });
		showActionSheetRef({ name: i18n.t('New_call'), children: <NewCallSheet />, hugContent: true });
	}

	function startCallImmediate(): void {
		if (isInActiveVoipCall()) return;
		if (userId) void placeCall({ type: 'user', value: userId });
		else openNewMediaCall();
	}

	return {
		hasMediaCallPermission: useMediaCallPermission(),
		isInActiveCall: useIsInActiveVoipCall(),
		openNewMediaCall,
		startCallImmediate
	};
}

/** As it was stored when the screen opened: whom the room is with doesn't change. */
function useSubscription(rid?: string): Subscription | undefined {
	const [room] = useAnswer(() => rid && queryRoom(rid)?.fetch(), [rid]) ?? [];
	return room?.rid === rid ? room : undefined;
}
