/*
 * Draws the line between rows in the theme's light stroke colour.
 */
import { memo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export const ListSeparator = memo(({ style }: { style?: StyleProp<ViewStyle> }) => {
	const { colors } = useTheme();
	// The colour comes last, so `style` can't override it.
	return <View style={[sharedStyles.separator, style, { backgroundColor: colors.strokeLight }]} />;
});
ListSeparator.displayName = 'List.Separator';
