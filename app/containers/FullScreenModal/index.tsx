import { type ReactNode, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { usePresence } from '@/containers/Dialog/usePresence';
import { TopWindow } from '@/platform/window/TopWindow';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';

const DURATION = 250;

interface FullScreenModalProps {
	isOpen: boolean;
	entrance: 'fade' | 'slide';
	/** What a screen reader calls the modal. */
	label: string;
	/** The modal has left the screen. */
	onClosed?: () => void;
	children: ReactNode;
}

/** Covers the whole app, whatever it shows. Only its own content can close it, and that starts afresh each time. */
export function FullScreenModal({ isOpen, entrance, label, onClosed, children }: FullScreenModalProps) {
	const { colors } = useTheme();
	const { height } = useResponsiveLayout();
	const { isShown, progress } = usePresence(isOpen, DURATION, onClosed);
	const [wasOpen, setWasOpen] = useState(false);
	const [openings, setOpenings] = useState(0);
	if (isOpen !== wasOpen) {
		setWasOpen(isOpen);
		if (isOpen) setOpenings(openings + 1);
	}

	if (!isShown) return null;
	const movement =
		entrance === 'fade'
			? { opacity: progress }
			: { transform: [{ translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [height, 0] }) }] };
	// Drawing a whole screen in every frame would make the movement stutter, so its content comes up at the end.
	const contentOpacity = progress.interpolate({ inputRange: [0, 0.99, 1], outputRange: [0, 0, 1] });
	return (
		<TopWindow label={label} hidesRest={isOpen}>
			<Animated.View style={[styles.whole, { backgroundColor: colors.surfaceNeutral }, movement]}>
				<Animated.View style={[styles.whole, { opacity: contentOpacity }]}>
					<GestureHandlerRootView key={openings} style={styles.whole}>
						{children}
					</GestureHandlerRootView>
				</Animated.View>
			</Animated.View>
		</TopWindow>
	);
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
