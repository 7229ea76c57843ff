/*
 * Shows the playback speed and moves on to the next one with a press. Both come from
 * `usePlaybackSpeed`, which starts over after the last speed, so 2 is followed by 0.5.
 */
import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { usePlaybackSpeed } from './usePlaybackSpeed';

export function PlaybackSpeed() {
	const { colors } = useTheme();
	const [speed, goOn] = usePlaybackSpeed();
	// Follows the number format of the language, so 1.5 can appear as 1,5. The button's text and
	// its spoken label share it.
	const shown = speed.toLocaleString(i18n.locale);
	return (
		<Pressable
			onPress={goOn}
			android_ripple={{ color: colors.buttonBackgroundSecondaryPress }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Playback_speed', { playbackSpeed: `${shown} x` })}
			testID='playback-speed'
			style={[styles.button, { backgroundColor: colors.buttonBackgroundSecondaryDefault }]}
		>
			<Text style={[styles.text, { color: colors.buttonFontSecondary }]} maxFontSizeMultiplier={1}>
				{shown}x
			</Text>
		</Pressable>
	);
}

const styles = StyleSheet.create({
	button: { width: 36, height: 24, borderRadius: 4, alignItems: 'center', justifyContent: 'center' },
	text: { ...sharedStyles.textMedium, fontSize: 12 }
});
