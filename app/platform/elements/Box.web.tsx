import type { ReactElement, ReactNode } from 'react';
import { type AccessibilityProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { unstable_createElement } from 'react-native-web';
import { isLayoutRTL } from '../window/layoutDirection';

interface BoxProps extends AccessibilityProps {
	children?: ReactNode;
	style?: StyleProp<ViewStyle>;
	testID?: string;
	onFocusCapture?: (event: FocusEvent) => void;
}

/**
 * Holds and places other elements, and nothing more. A view is prepared to be measured and touched, by ten hooks each,
 * and a room opens with a hundred of them.
 */
export function Box({ style, accessible: _accessible, ...rest }: BoxProps): ReactElement {
	const writingDirection = isLayoutRTL() ? 'rtl' : 'ltr';
	return unstable_createElement('div', { ...rest, style: [styles.box$raw, style] }, { writingDirection });
}

/** What every view starts from. */
const start: object = {
	alignContent: 'flex-start',
	alignItems: 'stretch',
	backgroundColor: 'transparent',
	border: '0 solid black',
	boxSizing: 'border-box',
	display: 'flex',
	flexBasis: 'auto',
	flexDirection: 'column',
	flexShrink: 0,
	listStyle: 'none',
	margin: 0,
	minHeight: 0,
	minWidth: 0,
	padding: 0,
	position: 'relative',
	textDecoration: 'none',
	zIndex: 0
};

// The ending makes one class of it, which any other style outdoes.
const styles = StyleSheet.create({ box$raw: start });
