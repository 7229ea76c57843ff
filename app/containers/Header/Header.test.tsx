import { DefaultTheme, ThemeProvider } from '@react-navigation/native';
import type { NativeStackHeaderProps } from '@react-navigation/native-stack';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Header } from '.';

const frame = { x: 0, y: 0, width: 390, height: 844 };
const goBack = jest.fn();

function show(options: NativeStackHeaderProps['options']) {
	render(
		<SafeAreaProvider initialMetrics={{ frame, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}>
			<ThemeProvider value={DefaultTheme}>
				<Header options={options} navigation={{ goBack }} route={{ name: 'RoomView' }} />
			</ThemeProvider>
		</SafeAreaProvider>
	);
}

test('a screen has a way back until it puts its own element there', async () => {
	show({ title: 'General' });
	expect(screen.getByRole('heading').textContent).toBe('General');
	fireEvent.click(screen.getByRole('button', { name: 'Back' }));
	await waitFor(() => expect(goBack).toHaveBeenCalledTimes(1));
});

test.each([
	['its text', 'General', 'General'],
	['its element', () => <Text>Private</Text>, 'Private'],
	['nothing for an empty text', '', '']
])('the title of the header goes before that of the screen: %s', (_, headerTitle, shown) => {
	show({ title: 'Screen', headerTitle, headerLeft: () => <Text>[menu]</Text>, headerRight: () => <Text>[more]</Text> });
	expect(screen.queryByRole('button')).toBeNull();
	expect(document.body.textContent).toBe(`[menu]${shown}[more]`);
});
