/** How every navigator looks. */
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { Header } from '@/containers/Header';
import { type ThemeName, themes } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';

/**
 * It has no key in common with themedHeader, so ScreenStack can spread both in either order.
 */
export const defaultHeader: NativeStackNavigationOptions = { header: props => <Header {...props} /> };

/** Of the rooms list that stays beside the open room. */
export const drawerStyle = { width: 320 };

/**
 * Gives a new object at each call; ScreenStack asks again whenever it is drawn, which is how a
 * change of theme reaches the headers.
 */
export function themedHeader(theme: ThemeName) {
	const colors = themes[theme];
	// In the title style, colour and size stand after the spread, so they win over whatever
	// textBold brings.
	return {
		headerStyle: { backgroundColor: colors.surfaceNeutral },
		headerTintColor: colors.fontDefault,
		headerTitleStyle: { ...sharedStyles.textBold, color: colors.fontTitlesLabels, fontSize: 16 }
	} satisfies NativeStackNavigationOptions;
}
