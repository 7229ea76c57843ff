/*
 * Checks what the header shows for a screen's options: the back button, the title, and the
 * elements a screen puts in their place. The header is rendered by itself with a theme and a bare
 * navigation object, so no navigator is needed.
 */
import { DefaultTheme, ThemeProvider } from '@react-navigation/native';
import type { NativeStackHeaderProps } from '@react-navigation/native-stack';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { mockedStore } from '@/stories/mockedStore';
import { Header } from '.';

/**
 * Shared by the tests and not reset between them here. Only one test counts its calls; a second
 * one that goes back would have to clear it first.
 */
const goBack = jest.fn();

function show(options: NativeStackHeaderProps['options']) {
	render(
		<ComponentFrame store={mockedStore}>
			<ThemeProvider value={DefaultTheme}>
				<Header options={options} navigation={{ goBack }} route={{ name: 'RoomView' }} />
			</ThemeProvider>
		</ComponentFrame>
	);
}

test('a screen has a way back until it puts its own element there', async () => {
	show({ title: 'General' });
	expect(screen.getByRole('heading').textContent).toBe('General');
	fireEvent.click(screen.getByRole('button', { name: 'Back' }));
	// Waits because the press may reach goBack later than the click returns.
	await waitFor(() => expect(goBack).toHaveBeenCalledTimes(1));
});

test.each([
	['its text', 'General', 'General'],
	['its element', () => <Text>Private</Text>, 'Private'],
	['nothing for an empty text', '', '']
])('the title of the header goes before that of the screen: %s', (_, headerTitle, shown) => {
	show({ title: 'Screen', headerTitle, headerLeft: () => <Text>[menu]</Text>, headerRight: () => <Text>[more]</Text> });
	// No button is left, because the screen's own left element takes the place of the back button.
	// The exact text below then proves the order, and that 'Screen' doesn't step in even when
	// headerTitle is an empty string.
	expect(screen.queryByRole('button')).toBeNull();
	expect(document.body.textContent).toBe(`[menu]${shown}[more]`);
});
