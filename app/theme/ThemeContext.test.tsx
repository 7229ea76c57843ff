/*
 * Checks that the palettes agree in their names, and that the theme reaches components through the
 * hook, the wrapper for classes and the presence colour. InBlack supplies the black theme where a
 * test needs a provider; the test of the default does without one on purpose.
 */
import { render, renderHook, screen } from '@testing-library/react';
import { Component, type ReactNode } from 'react';
import { themes } from './colors';
import { ThemeContextProvider, type ThemeContextValue, useTheme, withTheme } from './ThemeContext';
import { useUserStatusColor } from './useUserStatusColor';

const InBlack = ({ children }: { children: ReactNode }) => (
	<ThemeContextProvider theme='black' themePreferences={{ currentTheme: 'dark', darkLevel: 'black' }}>
		{children}
	</ThemeContextProvider>
);

/**
 * A class can't call useTheme, so it shows whether the wrapper delivers both props; its statics
 * show whether the wrapper carries them over.
 */
class Label extends Component<{ text: string } & ThemeContextValue> {
	static limit = 3;
	static shorten(text: string) {
		return text.slice(0, Label.limit);
	}
	override render() {
		return `${Label.shorten(this.props.text)} ${this.props.theme} ${this.props.colors.surfaceRoom}`;
	}
}

test('the two dark themes differ in the backgrounds and what stands on them only', () => {
	// Keeps the order in which dark lists its names, so the expected text depends on that order
	// too. Values are compared as strings, in which upper and lower case differ.
	const differing = Object.entries(themes.dark)
		.filter(([name, color]) => themes.black[name as keyof typeof themes.black] !== color)
		.map(([name]) => name);
	expect(differing.join(' ')).toBe(
		'surfaceLight surfaceTint surfaceRoom surfaceNeutral surfaceHover strokeLight fontDefault buttonBackgroundPrimaryDefault'
	);
	// Lists are compared in order: the same names in another sequence would fail.
	expect(Object.keys(themes.black)).toEqual(Object.keys(themes.light));
	expect(Object.keys(themes.light)).toHaveLength(82);
});

test('a component without a provider sees the light theme', () => {
	const { result } = renderHook(useTheme);
	expect(result.current).toEqual({ theme: 'light', colors: themes.light });
});

test('withTheme puts the theme over the props and keeps the statics', () => {
	const Themed = withTheme(Label);
	// Must lose to the provider's black, though the caller hands it over.
	const oldProps = { theme: 'light' };
	render(<Themed text='hello' {...oldProps} />, { wrapper: InBlack });
	screen.getByText('hel black #000000');
	expect(Themed.limit).toBe(3);
	expect(Themed.shorten('abcdef')).toBe('abc');
});

// Case doesn't matter for a known presence, and an unknown or empty one gives undefined, not a
// substitute colour.
test.each([
	['online', themes.black.userPresenceOnline],
	['ONLINE', themes.black.userPresenceOnline],
	['disabled', themes.black.userPresenceDisabled],
	['loading', undefined],
	['', undefined]
])('the colour of presence "%s"', (status, color) => {
	const { result } = renderHook(() => useUserStatusColor(status), { wrapper: InBlack });
	expect(result.current).toBe(color);
});
