/*
 * Draws the button in front of a sound; its icon and spoken label follow from the state that the
 * parent passes in. It keeps no state of its own: a press only calls `onPress`, and the look
 * changes when the parent answers with another state.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import i18n, { type MessageKey } from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { useTheme } from '@/theme/ThemeContext';

export type AudioState = 'to-download' | 'loading' | 'paused' | 'playing';

/**
 * Except while loading, the label names what a press does and not the state: a paused sound reads
 * `Play`.
 */
const labels: Record<AudioState, MessageKey> = {
	loading: 'Loading',
	'to-download': 'To_download',
	paused: 'Play',
	playing: 'Pause'
};

/**
 * `loading` is left out because a spinner takes the icon's place. Any other state added to the
 * type must get an icon here.
 */
const icons: Record<Exclude<AudioState, 'loading'>, IconName> = {
	'to-download': 'arrow-down',
	paused: 'play-shape-filled',
	playing: 'pause-shape-filled'
};

/**
 * Makes the 32 by 32 button answer to touches on 48 by 48.
 */
const AUDIO_BUTTON_HIT_SLOP = { top: 8, right: 8, bottom: 8, left: 8 };

const ICON_SIZE = 24;

interface PlayButtonProps {
	state: AudioState;
	disabled: boolean;
	onPress: () => void;
}

export function PlayButton({ state, disabled, onPress }: PlayButtonProps) {
	const { colors } = useTheme();
	const color = disabled ? colors.buttonBackgroundPrimaryDisabled : colors.buttonFontPrimary;
	return (
		<Pressable
			disabled={disabled}
			onPress={onPress}
			hitSlop={AUDIO_BUTTON_HIT_SLOP}
			android_ripple={{ color: colors.buttonBackgroundPrimaryPress }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t(labels[state])}
			testID='play-button'
			style={[styles.button, { backgroundColor: colors.buttonBackgroundPrimaryDefault }]}
		>
			{state === 'loading' ? (
				<ActivityIndicator size={ICON_SIZE} color={color} />
			) : (
				<CustomIcon name={icons[state]} size={ICON_SIZE} color={color} />
			)}
		</Pressable>
	);
}

const styles = StyleSheet.create({
	button: { width: 32, height: 32, borderRadius: 4, alignItems: 'center', justifyContent: 'center' }
});
