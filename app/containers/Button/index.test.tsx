/*
 * Checks how type, custom color, disabled and loading together decide a button's background,
 * opacity, title and response to a press. Each row of the table is one rendered button.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { themes } from '@/theme/colors';
import { Button, type ButtonProps } from '.';

const { light } = themes;

// The columns are the props, the expected background, the expected opacity and whether a press
// gets through.
test.each<[Partial<ButtonProps>, string, number, boolean]>([
	[{}, light.buttonBackgroundPrimaryDefault, 1, true],
	[{ type: 'secondary' }, light.buttonBackgroundSecondaryDefault, 1, true],
	[{ backgroundColor: '#123456' }, '#123456', 1, true],
	[{ disabled: true }, light.buttonBackgroundPrimaryDisabled, 1, false],
	[{ disabled: true, backgroundColor: '#123456' }, light.buttonBackgroundPrimaryDisabled, 0.3, false],
	[{ loading: true, type: 'secondary' }, light.buttonBackgroundSecondaryDisabled, 1, false]
])('%j', async (props, background, opacity, pressable) => {
	const onPress = jest.fn();
	render(<Button title='Log in' onPress={onPress} {...props} />);
	// Found by its label, which is there even when a spinner has replaced the title.
	const button = screen.getByRole('button', { name: 'Log in' });
	expect(button).toHaveProperty('disabled', !pressable);
	// Passing the expected color through an element brings it into the notation the DOM uses, so
	// that both sides compare as equal strings.
	const probe = document.createElement('i');
	probe.style.backgroundColor = background;
	expect(window.getComputedStyle(button).backgroundColor).toBe(probe.style.backgroundColor);
	expect(Number(window.getComputedStyle(button).opacity || 1)).toBe(opacity);
	// The check is off so that user-event also tries a button whose style refuses pointer events,
	// instead of throwing.
	await userEvent.click(button, { pointerEventsCheck: 0 });
	expect(onPress).toHaveBeenCalledTimes(pressable ? 1 : 0);
	expect(!!screen.queryByText('Log in')).toBe(!props.loading);
});
