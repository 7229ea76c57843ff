/*
 * Draws the recorder in one of two modes. While sound is being taken it shows the running time,
 * with buttons to discard the recording or go on to review; once the hook holds a stopped
 * recording it shows a player, with buttons to delete or send. The state and the handlers come
 * from useRecording, and whether its recording is set decides the mode. Each change of mode
 * replaces the buttons, so a screen reader's focus is moved to the new view.
 */
import { type RefObject, useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AudioPlayer } from '@/containers/AudioPlayer';
import { CustomIcon } from '@/containers/CustomIcon';
import { useIsAccessibilityNavigationEnabled } from '@/helpers/accessibilityNavigation';
import i18n from '@/i18n';
import { formatTime } from '@/lib/formatTime';
import { focusForScreenReader } from '@/platform/accessibility';
import { Pressable } from '@/platform/elements/Pressable';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useRoomContext } from '../../room/RoomContext';
import { BaseButton, hitSlop } from '../BaseButton';
import { useRecording } from './useRecording';

/** Takes the place of the whole composer while a voice message is recorded and listened to. */
export function RecordAudio() {
	const { rid } = useRoomContext();
	// Hooks can't be called conditionally, so this check stands in a component of its own: without
	// a room Recorder isn't mounted, and no recording begins.
	return rid ? <Recorder rid={rid} /> : null;
}

function Recorder({ rid }: { rid: string }) {
	const { colors } = useTheme();
	const { seconds, recording, cancelRecording, goReview, sendAudio } = useRecording(rid);
	// Passed as a boolean, so that the focus moves when the mode changes and not when another
	// recording object comes in.
	const view = useFocusHere(!!recording);
	if (recording) {
		return (
			<View ref={view} style={styles.recorder}>
				<AudioPlayer fileUri={recording.uri} rid={rid} downloadState='downloaded' />
				<View style={styles.buttons}>
					<CancelButton onPress={cancelRecording} />
					<BaseButton
						onPress={sendAudio}
						icon='send-filled'
						isDirected
						color={colors.buttonBackgroundPrimaryDefault}
						accessibilityLabel='Send_audio_message'
						testID='message-composer-send'
					/>
				</View>
			</View>
		);
	}
	// The review button only asks the recorder to stop. This mode stays on screen until the
	// stopped file is in the store, and the render after that takes the branch above.
	return (
		<View ref={view} style={styles.recorder}>
			<View style={styles.duration}>
				<CustomIcon name='mic' size={24} color={colors.fontDanger} />
				<Text style={[styles.time, { color: colors.fontDefault }]}>{formatTime(seconds)}</Text>
			</View>
			<View style={styles.buttons}>
				<CancelButton onPress={cancelRecording} cancelAndDelete />
				<Text style={[styles.note, { color: colors.fontSecondaryInfo }]} numberOfLines={1}>
					{i18n.t('Recording_audio_in_progress')}
				</Text>
				<ReviewButton onPress={goReview} />
			</View>
		</View>
	);
}

/** The button that was pressed last has gone, and with it the focus of those who don't touch. */
function useFocusHere(isReviewing: boolean): RefObject<View | null> {
	const view = useRef<View>(null);
	const isNeeded = useIsAccessibilityNavigationEnabled();
	// biome-ignore lint/correctness/useExhaustiveDependencies: each of the two modes has buttons of its own.
	useEffect(() => {
		// Effects run after the views are in place, so the ref is already filled, also on the
		// first mount.
		if (isNeeded) focusForScreenReader(view.current);
	}, [isNeeded, isReviewing]);
	return view;
}

/**
 * Both modes pass the same handler, which deletes a file if there is one by then; cancelAndDelete
 * changes nothing but the label.
 */
function CancelButton({ onPress, cancelAndDelete }: { onPress: () => void; cancelAndDelete?: boolean }) {
	return (
		<BaseButton
			onPress={onPress}
			icon='delete'
			accessibilityLabel={cancelAndDelete ? 'Cancel_and_delete_recording' : 'Delete_recording'}
			testID='message-composer-delete-audio'
		/>
	);
}

function ReviewButton({ onPress }: { onPress: () => void }) {
	const { colors } = useTheme();
	// The arrow points onward, so a right-to-left layout flips it. Otherwise the style is false,
	// which React Native ignores.
	return (
		<Pressable
			onPress={onPress}
			hitSlop={hitSlop}
			android_ripple={{ color: colors.buttonBackgroundPrimaryPress, borderless: true }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Review_message')}
			style={[styles.review, { backgroundColor: colors.buttonBackgroundPrimaryDefault }]}
		>
			<CustomIcon name='arrow-right' size={24} color={colors.fontDefault} style={isLayoutRTL() && styles.mirrored} />
		</Pressable>
	);
}

/**
 * Digits of equal width keep the centred time from shifting with each second. The review button is
 * a circle because its radius is half of its 32 points.
 */
const styles = StyleSheet.create({
	recorder: { gap: 8, paddingVertical: 12 },
	duration: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
	time: { ...sharedStyles.textRegular, fontSize: 16, fontVariant: ['tabular-nums'] },
	buttons: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 32, gap: 12 },
	note: { ...sharedStyles.textRegular, flex: 1, fontSize: 14 },
	mirrored: { transform: [{ scaleX: -1 }] },
	review: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' }
});
