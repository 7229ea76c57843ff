/*
 * Shows the avatar and name of the other party, read from the call store, and fills the room that
 * the buttons leave. The whole area is one button that switches the controls' visibility in the
 * store, which CallButtons reads as well.
 */
import { StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';
import Avatar from '@/containers/Avatar';
import { LOW_WINDOW } from '@/containers/calls/callLayout';
import { useControlsMotion } from '@/containers/calls/useControlsMotion';
import { useIsScreenReaderEnabled } from '@/helpers/accessibilityNavigation';
import i18n from '@/i18n';
import { useCallContact, useCallStore, useControlsVisible } from '@/media-signaling/callStore';
import { Pressable } from '@/platform/elements/Pressable';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** The other party. A press on it shows or hides the controls. */
export function CallerInfo() {
	const { colors } = useTheme();
	const { height } = useWindowMetrics();
	const { displayName, username } = useCallContact();
	const toggleControls = useCallStore(state => state.toggleControlsVisible);
	const hasScreenReader = useIsScreenReaderEnabled();
	// The motion is applied to the name's line alone; the avatar stays where it is.
	const motion = useControlsMotion(useControlsVisible(), 10);
	// An empty string falls through as well: with '' and 'ada' the name is 'ada'. The avatar
	// prefers the username instead, and takes this name when there is none.
	const name = displayName || username || i18n.t('Unknown');
	// With a screen reader on, the area is no button, so its user can't hide the controls by a
	// press.
	return (
		<Pressable
			onPress={hasScreenReader ? undefined : toggleControls}
			accessibilityRole={hasScreenReader ? 'none' : 'button'}
			accessibilityLabel={i18n.t('Toggle_call_controls')}
			testID='caller-info-toggle'
			style={styles.container}
		>
			<Avatar text={username || name} size={height < LOW_WINDOW ? 56 : 120} />
			<Animated.View style={[styles.line, motion]}>
				<Text numberOfLines={1} testID='caller-info-name' style={[styles.name, { color: colors.fontDefault }]}>
					{name}
				</Text>
			</Animated.View>
		</Pressable>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 16 },
	// Browsers would cut a long name at both ends.
	line: { maxWidth: '100%' },
	name: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 20 }
});
