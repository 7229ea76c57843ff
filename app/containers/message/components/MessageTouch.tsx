import type { AccessibilityActionInfo } from 'react-native';
import { Touch, type TouchProps } from '@/containers/Touch';
import { rowActions, rowButtonRole } from '@/platform/rowAccessibility';

interface MessageTouchProps extends Omit<TouchProps, 'accessibilityActions' | 'onAccessibilityAction'> {
	accessibilityActions?: AccessibilityActionInfo[];
	onAccessibilityAction: (name: string) => void;
}

/** A whole message as one pressable area. */
export function MessageTouch({ accessibilityActions, onAccessibilityAction, ...rest }: MessageTouchProps) {
	return (
		<Touch
			{...rest}
			accessible
			accessibilityRole={rowButtonRole}
			{...rowActions(accessibilityActions, onAccessibilityAction)}
		/>
	);
}
