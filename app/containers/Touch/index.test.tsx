/*
 * Renders the pressable wrapper into a DOM and checks it from outside: how often a press arrives,
 * what a screen reader is told, and on which element each style lands.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { Touch } from '.';

test.each([
	[{}, 1],
	[{ disabled: true }, 0],
	[{ enabled: false }, 0],
	[{ enabled: true, disabled: true }, 0]
])('with %j it takes presses by pointer and keyboard, or none', async (flags, times) => {
	const onPress = jest.fn();
	render(
		<Touch {...flags} onPress={onPress} accessibilityRole='radio'>
			<Text>Row</Text>
		</Touch>
	);
	await userEvent.tab();
	await userEvent.keyboard(' ');
	// With the pointer-events check off, the click is also tried on a switched-off row, where it
	// still mustn't count.
	await userEvent.click(screen.getByText('Row'), { pointerEventsCheck: 0 });
	// One press comes from the space key and one from the click, so an enabled row counts 2 and a
	// disabled one 0.
	expect(onPress).toHaveBeenCalledTimes(2 * times);
});

test('a hint reaches the screen reader, and each text stands in the page once', () => {
	render(['Ann', 'Bob'].map(name => <Touch key={name} testID={name} accessibilityHint='Opens the room' />));
	const [hint, same] = ['Ann', 'Bob'].map(name => screen.getByTestId(name).getAttribute('aria-describedby'));
	// Equal hints share one element: both rows must point to the same id, and it must hold the
	// text.
	expect([same, document.getElementById(hint ?? '')?.textContent]).toEqual([hint, 'Opens the room']);
});

test('what lies around the content belongs to the pressable area, the rest to the content', () => {
	render(
		<Touch
			testID='outer'
			style={[
				{ margin: 8, padding: 4 },
				{ backgroundColor: 'red', borderRadius: 6 }
			]}
		>
			<Text>Row</Text>
		</Touch>
	);
	const outer = window.getComputedStyle(screen.getByTestId('outer'));
	const inner = window.getComputedStyle(screen.getByText('Row').parentElement as HTMLElement);
	expect([outer.marginTop, outer.paddingTop, outer.backgroundColor]).toEqual(['8px', '0px', 'rgb(255, 0, 0)']);
	expect([inner.marginTop, inner.paddingTop, inner.backgroundColor]).toEqual(['0px', '4px', 'rgba(0, 0, 0, 0)']);
});
