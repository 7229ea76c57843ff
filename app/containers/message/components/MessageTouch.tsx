/*
 * Makes a whole message one pressable element that the screen reader meets as a single item, with
 * its named actions attached.
 */
import type { Ref } from 'react';
import type { AccessibilityActionInfo, StyleProp, View, ViewStyle } from 'react-native';
import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import { pressedBySpaceKey } from '@/platform/input/spaceKey';
import { rowActions, rowButtonRole } from '@/platform/rowAccessibility';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The omitted props are set by the component itself or taken in another form, so a caller can't
 * pass them raw.
 */
interface MessageTouchProps
	extends Omit<PressableProps, 'accessibilityActions' | 'onAccessibilityAction' | 'disabled' | 'style'> {
	ref: Ref<View>;
	enabled: boolean;
	style: StyleProp<ViewStyle>;
	accessibilityActions?: AccessibilityActionInfo[];
	onAccessibilityAction: (name: string) => void;
}

/** A whole message as one pressable area. Unlike `Touch` it has no view of its own around the content, nor under it. */
export function MessageTouch({
	accessibilityActions,
	onAccessibilityAction,
	enabled,
	style,
	...rest
}: MessageTouchProps) {
	const { colors } = useTheme();
	// Later props win: the caller's may replace the space key handling, but not the role, the
	// style or the actions set after them.
	return (
		<Pressable
			{...pressedBySpaceKey}
			{...rest}
			disabled={!enabled}
			android_ripple={{ color: colors.surfaceNeutral }}
			style={({ pressed }) => [style, pressed && { backgroundColor: colors.surfaceNeutral }]}
			accessible
			accessibilityRole={rowButtonRole}
			{...rowActions(accessibilityActions, onAccessibilityAction)}
		/>
	);
}
