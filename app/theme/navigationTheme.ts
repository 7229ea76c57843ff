import { DarkTheme, DefaultTheme, type Theme } from '@react-navigation/native';
import { type ThemeName, themes } from './colors';

/** What the navigation library draws by itself, in the app's colours. */
export function navigationTheme(theme: ThemeName): Theme {
	const base = theme === 'light' ? DefaultTheme : DarkTheme;
	const { surfaceRoom, surfaceNeutral, strokeLight } = themes[theme];
	return { ...base, colors: { ...base.colors, background: surfaceRoom, card: surfaceNeutral, border: strokeLight } };
}
