/*
 * Puts the buttons at one end of the header in a row, with margins that depend on the end and on
 * the device.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { isTablet } from '@/platform/device';

interface HeaderButtonContainerProps {
	children: ReactNode;
	/** Whether it stands where the header begins, not where it ends. */
	left?: boolean;
	style?: StyleProp<ViewStyle>;
	onLayout?: ViewProps['onLayout'];
}

/**
 * The caller's style comes last, so it can override the margins.
 */
export function HeaderButtonContainer({ children, left = false, style, onLayout }: HeaderButtonContainerProps) {
	return (
		<View style={[styles.container, left ? styles.left : styles.right, style]} onLayout={onLayout}>
			{children}
		</View>
	);
}

/**
 * On a phone the negative margin moves the row 5 towards the outer edge; on a tablet it stays 5
 * away from it.
 */
const margin = isTablet ? 5 : -5;

const styles = StyleSheet.create({
	container: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
	left: { marginStart: margin, marginEnd: 5 },
	right: { marginEnd: margin }
});
