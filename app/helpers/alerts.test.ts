/*
 * Checks the words and buttons that reach the platform's alert, which is mocked, so each test
 * reads the arguments of its calls. Failures of several shapes go in as a server, the network or a
 * parser would give them, and come out as a sentence for the user. The store is real, because a
 * confirmation compares the selected workspace at its opening with the one at its answer.
 */
import { createStore } from 'redux';
import { UnexpectedValue } from '@/lib/schema';
import { CalledOff } from '@/lib/waits/CalledOff';
import { alert } from '@/platform/window/alert';
import { selectServerRequest } from '@/store/actions/server';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { showConfirmationAlert, showErrorAlertWithEMessage, tellFailure } from './alerts';

jest.mock('@/platform/window/alert');

const shown = jest.mocked(alert);

beforeEach(() => {
	jest.resetAllMocks();
	// A new store for each test: the last one selects a workspace, which would otherwise stay
	// selected.
	initStore(createStore(rootReducer));
});

// The moon's text has no translation, so it is shown as it came, less the code in brackets at its
// end. The last failure has no text in any of the places that are searched and falls back to the
// general sentence.
test.each([
	[{ data: { error: 'error-invalid-password' } }, 'Invalid password'],
	[{ data: { error: 'The moon is full [error-moon]' } }, 'The moon is full'],
	[
		{ data: { error: 'No "roomId" [error-room-not-found]', errorType: 'error-room-not-found' } },
		'The room does not exist or you may not have access permission'
	],
	[new Error('Network request failed'), 'Network request failed'],
	[new TypeError('Failed to fetch'), "The workspace can't be reached. Check your connection."],
	[
		new Error('fetch failed: Unable to resolve host "team.example"'),
		"The workspace can't be reached. Check your connection."
	],
	[new SyntaxError('JSON Parse error: Unexpected end of input'), 'That didn’t work. Please try again.'],
	[new UnexpectedValue('rooms.get: not what was expected'), 'That didn’t work. Please try again.'],
	[{ error: 'error-x', reason: 'The queue is closed' }, 'The queue is closed'],
	[{ status: 500, data: null }, 'That didn’t work. Please try again.']
])('the failure %p reads %p', (error, text) => {
	showErrorAlertWithEMessage(error, 'Oops');
	expect(shown).toHaveBeenCalledWith('Oops', text, [{ text: 'OK', onPress: undefined }], { cancelable: true });
});

// The second call brings its own words, and they don't get past the check either: it looks at the
// error, not at the text.
test('what has ended with its workspace is told to nobody, whatever the caller would say', () => {
	tellFailure(new CalledOff());
	tellFailure(new CalledOff(), 'There was an error while creating channel!');
	showErrorAlertWithEMessage(new CalledOff());
	expect(shown).not.toHaveBeenCalled();
});

test('too many requests: says how long to wait', () => {
	showErrorAlertWithEMessage({ data: { error: 'Wait 10 seconds [error-too-many-requests]' } });
	// The seconds are what is left of the server's text without its non-digits, here "10". The
	// word boundary would refuse a number such as 110.
	expect(shown.mock.calls[0]?.[1]).toMatch(/\b10 seconds/);
});

test('a confirmation offers the way out first, has to be answered, and counts for the workspace that it was about', () => {
	const onPress = jest.fn();
	showConfirmationAlert({ message: 'Gone for good.', confirmationText: 'Delete', onPress });
	const buttons = [
		{ text: 'Cancel', style: 'cancel', onPress: undefined },
		{ text: 'Delete', style: 'destructive', onPress: expect.any(Function) }
	];
	expect(shown).toHaveBeenCalledWith('Are you sure?', 'Gone for good.', buttons, { cancelable: false });
	// The second button's handler is the wrapper around `onPress`, kept here to be pressed once
	// before and once after the change of workspace.
	const confirm = shown.mock.calls[0]?.[2]?.[1]?.onPress;
	confirm?.();
	expect(onPress).toHaveBeenCalledTimes(1);
	// The wrapper still holds the server that was selected when the question opened. Now the two
	// differ, so it takes the way of cancelling, and `onPress` stays at one call.
	store.dispatch(selectServerRequest('https://elsewhere.example', '8.4.0', true));
	confirm?.();
	expect(onPress).toHaveBeenCalledTimes(1);
});
