import { alert } from '@/platform/window/alert';
import { showConfirmationAlert, showErrorAlertWithEMessage } from './alerts';

jest.mock('@/platform/window/alert');

const shown = jest.mocked(alert);

beforeEach(() => jest.resetAllMocks());

test.each([
	[{ data: { error: 'error-invalid-password' } }, 'Invalid password'],
	[{ data: { error: 'The moon is full' } }, 'The moon is full'],
	[new Error('Network request failed'), 'Network request failed'],
	[undefined, '']
])('the failure %p reads %p', (error, text) => {
	showErrorAlertWithEMessage(error, 'Oops');
	expect(shown).toHaveBeenCalledWith('Oops', text, [{ text: 'OK', onPress: undefined }], { cancelable: true });
});

test('too many requests: says how long to wait', () => {
	showErrorAlertWithEMessage({ data: { error: 'Wait 10 seconds [error-too-many-requests]' } });
	expect(shown.mock.calls[0]?.[1]).toMatch(/\b10 seconds/);
});

test('a confirmation offers the way out first and has to be answered', () => {
	const onPress = jest.fn();
	showConfirmationAlert({ message: 'Gone for good.', confirmationText: 'Delete', onPress });
	expect(shown).toHaveBeenCalledWith(
		'Are you sure?',
		'Gone for good.',
		[
			{ text: 'Cancel', style: 'cancel', onPress: undefined },
			{ text: 'Delete', style: 'destructive', onPress }
		],
		{ cancelable: false }
	);
});
