/*
 * Draws the system's status bar in the current theme's colours, unless the caller brings its own.
 */
import { memo } from 'react';
import { SystemStatusBar } from '@/platform/window/SystemStatusBar';
import { useTheme } from './ThemeContext';

interface StatusBarProps {
	/** The colour of the icons and texts in the bar. */
	barStyle?: 'light' | 'dark';
	/**
	 * Null counts like a missing value: the theme's surfaceNeutral is used.
	 */
	backgroundColor?: string | null;
}

/**
 * Both props are strings, so a render that ends in the same two values stops here.
 */
const Bar = memo(SystemStatusBar);

export function StatusBar({ barStyle, backgroundColor }: StatusBarProps) {
	const { theme, colors } = useTheme();
	return (
		<Bar
			style={barStyle ?? (theme === 'light' ? 'dark' : 'light')}
			backgroundColor={backgroundColor ?? colors.surfaceNeutral}
		/>
	);
}
