import { type ReactNode, type RefObject, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Pressable } from '@/platform/elements/Pressable';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { TopWindow } from '@/platform/window/TopWindow';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';

interface PopoverProps {
	/** What it belongs to, and stands beside. */
	anchor: RefObject<View | null>;
	/** What a screen reader calls it. */
	label: string;
	/** A press beside it, or the back button. */
	onClose: () => void;
	children: ReactNode;
}

const WIDEST = 240;
const MARGIN = 8;
/** Room for some rows: then it stands below, where people look for it. */
const ENOUGH = 240;

/** A small window at the button that has opened it, below, or above where there is more room. */
export function Popover({ anchor, label, onClose, children }: PopoverProps) {
	const { colors } = useTheme();
	const { width, height } = useWindowMetrics();
	const ownWidth = Math.min(WIDEST, width - 2 * MARGIN);
	const [place, setPlace] = useState<object>();

	useLayoutEffect(() => {
		anchor.current?.measureInWindow((x, y, buttonWidth, buttonHeight) => {
			// From the side where reading begins, as a device counts in any case.
			const start = isLayoutRTL() ? width - x - ownWidth : x + buttonWidth - ownWidth;
			const below = height - y - buttonHeight;
			setPlace({
				start: Math.max(MARGIN, Math.min(start, width - ownWidth - MARGIN)),
				...(below >= Math.min(y, ENOUGH)
					? { top: y + buttonHeight + MARGIN, maxHeight: below - 2 * MARGIN }
					: { bottom: height - y + MARGIN, maxHeight: y - 2 * MARGIN })
			});
		});
	}, [anchor, ownWidth, width, height]);

	return (
		<TopWindow label={label} hidesRest={false} onBack={onClose}>
			<View style={styles.window}>
				<Pressable
					tabIndex={-1}
					aria-hidden
					onPress={onClose}
					style={StyleSheet.absoluteFill}
					testID='popover-backdrop'
				/>
				<View
					style={[
						styles.popover,
						// It is there at once, so that it gets the focus.
						place ?? styles.unplaced,
						{ width: ownWidth },
						{ backgroundColor: colors.surfaceLight, borderColor: colors.strokeLight }
					]}
				>
					{children}
				</View>
			</View>
		</TopWindow>
	);
}

const styles = StyleSheet.create({
	window: { flex: 1 },
	unplaced: { opacity: 0 },
	popover: { position: 'absolute', borderWidth: 1, borderRadius: 4, overflow: 'hidden' }
});
