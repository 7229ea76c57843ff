import type { ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useMasterDetail } from '@/helpers/masterDetail';
import { Pressable } from '@/platform/elements/Pressable';
import { useKeyboardState } from '@/platform/input/keyboard';
import { TopWindow } from '@/platform/window/TopWindow';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { usePresence } from './usePresence';

const DURATION = 200;

interface DialogProps {
	isOpen: boolean;
	/** By a press beside it, the back button or the Escape key. */
	onClose: () => void;
	/** What a screen reader calls it. */
	label: string;
	style?: StyleProp<ViewStyle>;
	testID?: string;
	children: ReactNode;
}

/** A panel over the app, above the keyboard, which fades in and out. Its content is made anew each time. */
export function Dialog({ isOpen, onClose, label, style, testID, children }: DialogProps) {
	const { colors } = useTheme();
	const { height: keyboardHeight } = useKeyboardState();
	const isMasterDetail = useMasterDetail();
	const { isShown, progress } = usePresence(isOpen, DURATION);
	if (!isShown) return null;
	return (
		<TopWindow label={label} hidesRest={false} onBack={onClose}>
			<Animated.View style={[styles.window, { opacity: progress, paddingBottom: keyboardHeight }]}>
				<View
					style={[
						styles.panel,
						isMasterDetail && [sharedStyles.modalFormSheet, styles.sheet],
						{ backgroundColor: colors.surfaceRoom, borderColor: colors.strokeLight },
						style
					]}
					testID={testID}
				>
					{children}
				</View>
				{/* After the panel, which the window gives the focus to. */}
				<Pressable
					aria-hidden
					tabIndex={-1}
					onPress={onClose}
					style={[StyleSheet.absoluteFill, { backgroundColor: colors.overlayBackground }]}
					testID={testID && `${testID}-backdrop`}
				/>
			</Animated.View>
		</TopWindow>
	);
}

const styles = StyleSheet.create({
	window: { flex: 1, alignItems: 'center', justifyContent: 'center' },
	// In a dark theme the panel is hardly lighter than what lies behind it.
	panel: { zIndex: 1, width: '100%', padding: 16, borderRadius: 4, borderWidth: 1 },
	sheet: { height: 'auto' }
});
