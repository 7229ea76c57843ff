/*
 * Builds the list of call controls from the call's state in the store and lays it out in one or
 * two rows. The list is made anew on each render, so labels, colours and disabled buttons follow
 * the store. When the controls are hidden the panel stays mounted, and so it has to be taken out
 * of reach of touch, focus and screen readers separately.
 */
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useShallow } from 'zustand/react/shallow';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { useCallLayoutMode } from '@/containers/calls/callLayout';
import { navigateToCallRoom, useHasCallRoom } from '@/containers/calls/navigateToCallRoom';
import { useControlsMotion } from '@/containers/calls/useControlsMotion';
import { Dialpad } from '@/containers/Dialpad';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useCallStore, useControlsVisible } from '@/media-signaling/callStore';
import { hasSpeakerSwitch } from '@/platform/calls/callAudio';
import { setReachable } from '@/platform/input/pageFocus';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';
import { CallActionButton, type CallActionButtonProps } from './CallActionButton';

/** What can be done in the call: in one row where there is room, else in two. */
export function CallButtons() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const { width, height } = useResponsiveLayout();
	const { layoutMode } = useCallLayoutMode();
	const isVisible = useControlsVisible();
	const motion = useControlsMotion(isVisible, 100);
	const panel = useRef<View>(null);
	// A layout effect, as it needs the mounted view in the ref and should act before the next
	// frame is painted.
	useLayoutEffect(() => setReachable(panel.current, isVisible), [isVisible]);
	const buttons = useButtons();
	// A phone of 350 by 800 gets speaker, hold and mute above message, end and dialpad; turned to
	// 800 by 350 it gets all six in one row. The split goes by position, so the order in
	// useButtons decides which buttons share a row. The first row keeps its key in both layouts.
	const rows = layoutMode === 'wide' || width > height ? [buttons] : [buttons.slice(0, 3), buttons.slice(3)];
	return (
		<Animated.View
			ref={panel}
			testID='call-buttons'
			accessibilityElementsHidden={!isVisible}
			importantForAccessibility={isVisible ? 'auto' : 'no-hide-descendants'}
			style={[
				styles.panel,
				{ paddingBottom: bottom + 24, borderTopColor: colors.strokeLight },
				!isVisible && styles.hidden,
				motion
			]}
		>
			{rows.map((row, index) => (
				<View key={row[0]?.testID} testID={`call-buttons-row-${index}`} style={styles.row}>
					{row.map(button => (
						<CallActionButton key={button.testID} {...button} />
					))}
				</View>
			))}
		</Animated.View>
	);
}

function useButtons(): CallActionButtonProps[] {
	const hasRoom = useHasCallRoom();
	// The selector returns a new object each time. useShallow compares its fields instead, so that
	// other changes in the store don't render the buttons again.
	const { callState, isSpeakerOn, isOnHold, isMuted, toggleSpeaker, toggleHold, toggleMute, endCall } = useCallStore(
		useShallow(state => ({
			callState: state.callState,
			isSpeakerOn: state.isSpeakerOn,
			isOnHold: state.isOnHold,
			isMuted: state.isMuted,
			toggleSpeaker: state.toggleSpeaker,
			toggleHold: state.toggleHold,
			toggleMute: state.toggleMute,
			endCall: state.endCall
		}))
	);
	// True until the call is connected. Hold, mute and dialpad wait for that, whereas the speaker
	// can be switched as soon as the state is no longer 'none'. The red button is never disabled
	// and reads 'Cancel' during this time.
	const isOnItsWay = callState === 'none' || callState === 'ringing' || callState === 'accepted';
	return [
		{
			testID: 'call-view-speaker',
			icon: isSpeakerOn ? 'volume' : 'volume-off',
			label: i18n.t('Speaker'),
			variant: isSpeakerOn ? 'active' : 'default',
			disabled: callState === 'none' || !hasSpeakerSwitch,
			onPress: toggleSpeaker
		},
		{
			testID: 'call-view-hold',
			icon: 'pause-shape-unfilled',
			label: i18n.t(isOnHold ? 'Unhold' : 'Hold'),
			variant: isOnHold ? 'active' : 'default',
			disabled: isOnItsWay,
			onPress: toggleHold
		},
		{
			testID: 'call-view-mute',
			icon: isMuted ? 'mic-off' : 'mic',
			label: i18n.t(isMuted ? 'Unmute' : 'Mute'),
			variant: isMuted ? 'active' : 'default',
			disabled: isOnItsWay,
			onPress: toggleMute
		},
		{
			testID: 'call-view-message',
			icon: 'message',
			label: i18n.t('Message'),
			disabled: !hasRoom,
			// The handler must return nothing, so the promise is dropped here and a failure goes
			// to the log.
			onPress: () => void navigateToCallRoom().catch(log)
		},
		{
			testID: 'call-view-end',
			icon: 'phone-off',
			label: i18n.t(isOnItsWay ? 'Cancel' : 'End'),
			variant: 'danger',
			onPress: endCall
		},
		{
			testID: 'call-view-dialpad',
			icon: 'dialpad',
			label: i18n.t('Dialpad'),
			disabled: isOnItsWay,
			// The dialpad is drawn by the action sheet and not within this panel.
			onPress: () => showActionSheetRef({ name: i18n.t('Dialpad'), children: <Dialpad />, hugContent: true })
		}
	];
}

const styles = StyleSheet.create({
	panel: { gap: 24, paddingTop: 24, borderTopWidth: StyleSheet.hairlineWidth },
	hidden: { pointerEvents: 'none' },
	row: { flexDirection: 'row', justifyContent: 'center' }
});
