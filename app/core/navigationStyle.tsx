/** How every navigator looks. */
import { DarkTheme, DefaultTheme, type Theme } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { Header } from '@/containers/Header';
import { type ThemeName, themes } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';

export const defaultHeader: NativeStackNavigationOptions = { header: props => <Header {...props} /> };

/** Of the rooms list that stays beside the open room. */
export const drawerStyle = { width: 320 };

export function themedHeader(theme: ThemeName) {
	const colors = themes[theme];
	return {
		headerStyle: { backgroundColor: colors.surfaceNeutral },
		headerTintColor: colors.fontDefault,
		headerTitleStyle: { ...sharedStyles.textBold, color: colors.fontTitlesLabels, fontSize: 16 }
	} satisfies NativeStackNavigationOptions;
}

export function navigationTheme(theme: ThemeName): Theme {
	const base = theme === 'light' ? DefaultTheme : DarkTheme;
	const { surfaceRoom, strokeLight } = themes[theme];
	return { ...base, colors: { ...base.colors, background: surfaceRoom, border: strokeLight } };
}
