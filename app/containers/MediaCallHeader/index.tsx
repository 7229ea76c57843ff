import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The bar of a running voice call. Without a call it only keeps the top of the screen free, so that the
 * headers below it need not.
 */
export function MediaCallHeader() {
	const { colors } = useTheme();
	const { top } = useSafeAreaInsets();
	return <View style={{ height: top, backgroundColor: colors.surfaceNeutral }} />;
}
