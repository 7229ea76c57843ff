import type { ReactNode } from 'react';
import type { AccessibilityRole } from 'react-native';
import { Touch } from '@/containers/Touch';
import { useTheme } from '@/theme/ThemeContext';
import { SwipeableDeleteTouchable } from './SwipeableDeleteTouchable';

export interface ServerItemTouchableProps {
	children: ReactNode;
	testID: string;
	onPress: () => void;
	/** Lets the user swipe the row sideways to delete it. */
	onDeletePress?: () => void;
	accessibilityLabel: string;
	accessibilityHint?: string;
	accessibilityRole?: AccessibilityRole;
}

/** The pressable row of a list of workspaces. */
export function ServerItemTouchable({ onDeletePress, ...row }: ServerItemTouchableProps) {
	const { colors } = useTheme();
	if (onDeletePress) return <SwipeableDeleteTouchable onDeletePress={onDeletePress} {...row} />;
	return <Touch accessible style={{ backgroundColor: colors.surfaceLight }} {...row} />;
}
