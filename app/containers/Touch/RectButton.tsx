import type { ReactNode, Ref } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import { pressedBySpaceKey } from '@/platform/input/spaceKey';

export interface RectButtonProps extends Omit<PressableProps, 'children' | 'style' | 'disabled' | 'android_ripple'> {
	children?: ReactNode;
	enabled?: boolean;
	/** Lies under the content while it is pressed, as strongly as `activeOpacity` says. */
	underlayColor?: string;
	activeOpacity?: number;
	rippleColor?: string;
	style?: StyleProp<ViewStyle>;
	ref?: Ref<View>;
}

/** A pressable area that shows the press. `Touch` and `Button` are made of it. */
export function RectButton({
	children,
	enabled = true,
	underlayColor = 'black',
	activeOpacity = 0.1,
	rippleColor,
	style,
	...rest
}: RectButtonProps) {
	const { borderRadius } = StyleSheet.flatten(style) ?? {};
	const underlay = { backgroundColor: underlayColor, opacity: activeOpacity, borderRadius };
	return (
		<Pressable
			accessibilityRole='button'
			{...pressedBySpaceKey}
			{...rest}
			disabled={!enabled}
			android_ripple={rippleColor ? { color: rippleColor } : undefined}
			style={style}
		>
			{({ pressed }) => (
				<>
					{pressed && <View style={[StyleSheet.absoluteFill, styles.underlay, underlay]} />}
					{children}
				</>
			)}
		</Pressable>
	);
}

const styles = StyleSheet.create({ underlay: { pointerEvents: 'none' } });
