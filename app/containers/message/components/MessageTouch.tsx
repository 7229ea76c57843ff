import type { AccessibilityActionInfo } from 'react-native';
import { RectButton, type RectButtonProps } from '@/containers/Touch/RectButton';
import { rowActions, rowButtonRole } from '@/platform/rowAccessibility';
import { useTheme } from '@/theme/ThemeContext';

interface MessageTouchProps extends Omit<RectButtonProps, 'accessibilityActions' | 'onAccessibilityAction'> {
	accessibilityActions?: AccessibilityActionInfo[];
	onAccessibilityAction: (name: string) => void;
}

/** A whole message as one pressable area. Unlike `Touch` it has no view of its own around the content. */
export function MessageTouch({ accessibilityActions, onAccessibilityAction, ...rest }: MessageTouchProps) {
	const { colors } = useTheme();
	return (
		<RectButton
			underlayColor={colors.surfaceNeutral}
			activeOpacity={1}
			rippleColor={colors.surfaceNeutral}
			{...rest}
			accessible
			accessibilityRole={rowButtonRole}
			{...rowActions(accessibilityActions, onAccessibilityAction)}
		/>
	);
}
