/*
 * Draws the platform's spinner in a colour of the theme, with padding, either in the flow of its
 * parent or laid over it. The caller's props are spread last, so a `color` among them wins too.
 */
import { ActivityIndicator, type ActivityIndicatorProps, StyleSheet } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';

interface VQActivityIndicatorProps extends ActivityIndicatorProps {
	/** Lays the spinner over its parent. A `style` of the caller's replaces this. */
	absolute?: boolean;
}

export function VQActivityIndicator({ absolute = false, ...rest }: VQActivityIndicatorProps) {
	const { colors } = useTheme();
	return (
		<ActivityIndicator
			color={colors.fontSecondaryInfo}
			style={[styles.indicator, absolute && styles.absolute]}
			{...rest}
		/>
	);
}

const styles = StyleSheet.create({
	indicator: { padding: 16, flex: 1 },
	absolute: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' }
});
