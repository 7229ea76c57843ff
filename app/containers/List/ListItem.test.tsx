/*
 * Renders rows through the public `List` entry and checks them from the outside: what a press
 * does, what a screen reader is told and how high the row gets. Toasts are observed by listening
 * on the event they are sent with.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { type ResponsiveLayout, ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import * as List from '.';

// The columns are the extra props, the arguments `onPress` should get and the toasts that should
// appear.
test.each([
	[{}, ['Language'], []],
	[{ disabled: true }, [], []],
	[{ disabled: true, disabledReason: 'Not now' }, [], [{ message: 'Not now' }]]
])('a press on a row with %j', async (props, pressed, toasts) => {
	const onPress = jest.fn();
	const onToast = jest.fn();
	EventEmitter.addEventListener(LISTENER, onToast);
	render(<List.Item title='Language' onPress={onPress} {...props} />);
	// The check is off so that the click is also sent to a disabled row, whatever its pointer
	// events are.
	await userEvent.click(screen.getByRole('button'), { pointerEventsCheck: 0 });
	expect(onPress.mock.calls.flat()).toEqual(pressed);
	expect(onToast.mock.calls.flat()).toEqual(toasts);
	EventEmitter.removeListener(LISTENER, onToast);
});

// A title drawn by a function has no text to read, so the subtitle stands alone in the label.
test.each<[List.ItemProps, string]>([
	[{ title: 'Clear_input', subtitle: 'Search' }, 'Clear input Search'],
	[{ title: 'Clear_input', translateTitle: false, additionalAccessibilityLabel: 'new' }, 'Clear_input new'],
	[{ title: () => <Text>drawn</Text>, subtitle: 'Search' }, 'Search'],
	[{ title: 'Search', additionalAccessibilityLabel: true }, 'Search Enabled'],
	[
		{ title: 'Search', additionalAccessibilityLabel: false, additionalAccessibilityLabelCheck: true },
		'Search Unchecked'
	]
])('%j reads as "%s"', (props, label) => {
	render(<List.Item onPress={() => {}} {...props} />);
	expect(screen.getByRole('button').getAttribute('aria-label')).toBe(label);
});

test('a row grows with the whole font scale', () => {
	// The two scales differ on purpose: 60 × 1.5 gives 90, while the limited scale would give 78.
	render(
		<ResponsiveLayoutContext.Provider value={{ fontScale: 1.5, fontScaleLimited: 1.3 } as ResponsiveLayout}>
			<List.Item title='Search' heightContainer={60} testID='row' />
		</ResponsiveLayoutContext.Provider>
	);
	expect(screen.getByTestId('row').style.minHeight).toBe('90px');
});

test('a radio row says whether it is selected', () => {
	render(<List.Radio title='Search' isSelected onPress={() => {}} />);
	expect(screen.getByRole('radio', { name: 'Search Selected', checked: true })).toBeTruthy();
});
