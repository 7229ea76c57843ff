/*
 * Offers one phone button for both kinds of call. With permission for voice calls, one tap opens
 * the choice of call after a short wait and two taps call at once; otherwise a tap opens the sheet
 * for a conference.
 */
import { useEffect, useRef } from 'react';
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { screenInFront } from '@/lib/navigation/navigationService';
import { DOUBLE_TAP } from '@/lib/waits/doubleTap';

interface HeaderCallButtonProps {
	rid: string;
	disabled: boolean;
	accessibilityLabel: string;
}

/** Voice calls go before conferences, for those who may place them. */
export function HeaderCallButton({ rid, disabled, accessibilityLabel }: HeaderCallButtonProps) {
	const call = useNewMediaCall(rid);
	const conference = useVideoConf(rid);
	const press = useTaps(call.openNewMediaCall, call.startCallImmediate);
	if (!call.hasMediaCallPermission && !conference.callEnabled) return null;
	// The block on conferences matters only where the button would start one, so it never stops a
	// voice call.
	const isBlocked = !call.hasMediaCallPermission && conference.disabledTooltip;
	return (
		<HeaderButton.Item
			iconName='phone'
			accessibilityLabel={accessibilityLabel}
			disabled={disabled || call.isInActiveCall || isBlocked}
			onPress={call.hasMediaCallPermission ? press : conference.showInitCallActionSheet}
			testID='room-view-header-call'
		/>
	);
}

/**
 * The first tap starts a timer and the second, if it comes in time, cancels it, so a pair never
 * runs `once` as well.
 */
function useTaps(once: () => void, twice: () => void): () => void {
	const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
	useEffect(() => () => clearTimeout(waiting.current), []);
	return () => {
		if (waiting.current !== undefined) {
			clearTimeout(waiting.current);
			waiting.current = undefined;
			return twice();
		}
		// The screen is noted at the tap, so `once` is dropped if another has come in front by the
		// time the wait ends.
		const screen = screenInFront();
		waiting.current = setTimeout(() => {
			waiting.current = undefined;
			if (screen.isFocused()) once();
		}, DOUBLE_TAP);
	};
}
