import { type ComponentProps, memo } from 'react';
import { type Edge, SafeAreaView } from 'react-native-safe-area-context';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SafeAreaContainerProps extends ComponentProps<typeof SafeAreaView> {
	/** The screen has bars or lists that reach its top and bottom edge; only the sides are kept free. */
	vertical?: boolean;
}

const sides: Edge[] = ['left', 'right'];

/** The ground of a screen. */
export const SafeAreaContainer = memo(({ vertical = true, style, ...rest }: SafeAreaContainerProps) => {
	const { colors } = useTheme();
	return (
		<SafeAreaView
			edges={vertical ? sides : undefined}
			style={[sharedStyles.container, { backgroundColor: colors.surfaceHover }, style]}
			{...rest}
		/>
	);
});
SafeAreaContainer.displayName = 'SafeAreaContainer';
