/*
 * Checks the form field as its user meets it: what a screen reader is told, when a password is
 * readable, which button stands at the end, and how the focus moves on. The single field is found
 * by its test id. The last test needs a real form around two controlled fields, which the small
 * component at the end provides.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useForm } from 'react-hook-form';
import { ControlledFormTextInput, FormTextInput, type FormTextInputProps, focusField } from '.';

const field = () => screen.getByTestId('field');

// Each row holds the props and the label they must give. A typed value alone isn't spoken, and a
// reason that is a number, such as 404, counts as no error.
test.each<[FormTextInputProps, string]>([
	[{ value: 'typed' }, ''],
	[{ label: 'Email', required: true, error: 'Wrong address' }, 'Email. Required. Error: Wrong address.'],
	[{ label: 'Email', accessibilityLabel: 'Your email', error: { reason: 'Taken' } }, 'Your email. Error: Taken.'],
	[{ label: 'Email', error: { reason: 404 } }, 'Email.'],
	[{ label: 'Email', error: 'Wrong', showErrorMessage: false }, 'Email. Error: Wrong.']
])('%j speaks as "%s"', (props, label) => {
	render(<FormTextInput testID='field' {...props} />);
	expect(field().getAttribute('aria-label')).toBe(label);
	// The expected label also tells whether a message should be visible. The last row speaks its
	// error but has the message turned off, so there nothing may be found.
	const errorIsShown = label.includes('Error') && props.showErrorMessage !== false;
	expect(!!screen.queryByText(/Wrong|Taken|404/)).toBe(errorIsShown);
});

test('a password shows, and is spoken, only while it is revealed', async () => {
	render(<FormTextInput testID='field' label='Password' value='s3cret' secureTextEntry />);
	expect(field()).toHaveProperty('type', 'password');
	expect(field().getAttribute('aria-label')).toBe('Password.');

	// The button is found by its name, which changes with the state: the same button is called
	// 'Hide Password' after this click.
	await userEvent.click(screen.getByRole('button', { name: 'Show Password' }));
	expect(field()).not.toHaveProperty('type', 'password');
	expect(field().getAttribute('aria-label')).toBe('Password. s3cret.');

	await userEvent.click(screen.getByRole('button', { name: 'Hide Password' }));
	expect(field()).toHaveProperty('type', 'password');
});

test('the clear button takes the place of the right icon while there is text', async () => {
	const onClearInput = jest.fn();
	// `as const` keeps 'search' a literal, which the type of the icon names asks for.
	const props = { testID: 'field', iconRight: 'search', onClearInput } as const;
	const { rerender } = render(<FormTextInput {...props} value='' />);
	expect(screen.queryByTestId('field-icon-right')).toBeTruthy();
	rerender(<FormTextInput {...props} value='a' />);
	expect(screen.queryByTestId('field-icon-right')).toBeNull();
	await userEvent.click(screen.getByTestId('clear-text-input'));
	expect(onClearInput).toHaveBeenCalledTimes(1);
});

test('the fields of a form keep their texts there, and what follows the Enter key at once belongs to the next one', async () => {
	const onSubmit = jest.fn();
	render(<Form onSubmit={onSubmit} />);
	// Without a delay the keys follow each other at once, so a focus that moved late would be
	// noticed. The typed letters join the default: 'al' and 'ice' give 'alice'.
	await userEvent.setup({ delay: null }).type(field(), 'ice{Enter}');
	expect(document.activeElement).toBe(screen.getByTestId('next'));
	// These keys go to whatever has the focus. Had it stayed behind, 'secret' would end up in the
	// user name.
	await userEvent.keyboard('secret{Enter}');
	// Only the first argument counts here, as `handleSubmit` passes the event as a second one.
	expect(onSubmit.mock.calls[0]?.[0]).toEqual({ user: 'alice', password: 'secret' });
});

function Form({ onSubmit }: { onSubmit: (values: { user: string; password: string }) => void }) {
	const { control, handleSubmit } = useForm({ defaultValues: { user: 'al', password: '' } });
	return (
		<>
			<ControlledFormTextInput
				control={control}
				name='user'
				testID='field'
				onSubmitEditing={() => focusField(control, 'password')}
			/>
			<ControlledFormTextInput
				control={control}
				name='password'
				testID='next'
				onSubmitEditing={() => void handleSubmit(onSubmit)()}
			/>
		</>
	);
}
