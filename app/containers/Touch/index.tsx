import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Box } from '@/platform/elements/Box';
import { useTheme } from '@/theme/ThemeContext';
import { RectButton, type RectButtonProps } from './RectButton';

export interface TouchProps extends RectButtonProps {
	/** Margins, background and corners go to the pressable area, all else to the view around the content. */
	style?: StyleProp<ViewStyle>;
	/** Further style of the pressable area itself. */
	rectButtonStyle?: StyleProp<ViewStyle>;
	disabled?: boolean;
}

/**
 * Makes any content pressable, also from a keyboard. The pressable area is what a screen reader announces, so
 * that there is one stop for both.
 */
export function Touch({
	children,
	style,
	rectButtonStyle,
	underlayColor,
	disabled = false,
	enabled = true,
	...rest
}: TouchProps) {
	const { colors } = useTheme();
	const [outer, inner] = splitStyle(style);
	return (
		<RectButton
			underlayColor={underlayColor ?? colors.surfaceNeutral}
			activeOpacity={1}
			rippleColor={colors.surfaceNeutral}
			{...rest}
			enabled={enabled && !disabled}
			style={[rectButtonStyle, outer]}
		>
			<Box style={inner}>{children}</Box>
		</RectButton>
	);
}

const outerKeys = new Set([
	'margin',
	'marginBottom',
	'marginLeft',
	'marginVertical',
	'marginHorizontal',
	'marginEnd',
	'marginRight',
	'marginStart',
	'marginTop',
	'backgroundColor',
	'borderRadius'
]);

function splitStyle(style: StyleProp<ViewStyle>): [outer: ViewStyle, inner: ViewStyle] {
	const entries = Object.entries(StyleSheet.flatten(style) ?? {});
	return [
		Object.fromEntries(entries.filter(([key]) => outerKeys.has(key))),
		Object.fromEntries(entries.filter(([key]) => !outerKeys.has(key)))
	];
}
