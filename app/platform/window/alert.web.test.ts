/*
 * Drives the page's alerts through the document as a user would, by role, key and click. The alert
 * module is loaded once, so its queue, its holds and what it remembers of typing carry over from
 * one test to the next. Each test therefore has to close what it opens, or the next test's alert
 * would wait behind it. The fields that tests add stay in the page too.
 */
import { screen } from '@testing-library/dom';
import userEvent from '@testing-library/user-event';
import { onBackPress } from '../input/backButton';
import { alert, holdAlerts } from './alert';

const pressed = jest.fn();

// The tests compare whole lists of calls, so one left over from an earlier test would count.
afterEach(() => pressed.mockReset());

test('shows title, text and the buttons in their order, and gives the focus back', async () => {
	const field = document.body.appendChild(document.createElement('input'));
	field.focus();
	alert('Leave room?', 'You can join again.', [
		{ text: 'Cancel', style: 'cancel' },
		{ text: 'Leave', style: 'destructive', onPress: () => pressed('Leave') }
	]);

	const dialog = screen.getByRole('alertdialog', { name: 'Leave room?', description: 'You can join again.' });
	expect(screen.getAllByRole('button').map(button => button.textContent)).toEqual(['Cancel', 'Leave']);
	// `contains` is also true of the dialog itself, so this holds whether the dialog or one of its
	// buttons has the focus.
	expect(dialog.contains(document.activeElement)).toBe(true);

	await userEvent.click(screen.getByRole('button', { name: 'Leave' }));
	expect(pressed.mock.calls).toEqual([['Leave']]);
	expect(screen.queryByRole('alertdialog')).toBeNull();
	expect(document.activeElement).toBe(field);
});

test('the answer to a form leads back to the field that was sent', async () => {
	const field = document.body.appendChild(document.createElement('input'));
	await userEvent.tab();
	field.focus();
	await userEvent.keyboard('wrong{Enter}');
	// With the focus on the body, the alert has no active field to return to and falls back on the
	// one that it remembered at the Enter key.
	field.blur();
	alert('Oops!', 'Wrong password');
	await userEvent.click(screen.getByRole('button', { name: 'OK' }));
	expect(document.activeElement).toBe(field);
});

test('waits until the alert before it is closed, one opened by a button included', async () => {
	// The press on First queues Third while Second already waits, so the queue is Second, Third
	// and the order of the calls holds.
	alert('First', '', [{ text: 'OK', onPress: () => alert('Third') }]);
	alert('Second');
	for (const title of ['First', 'Second', 'Third']) {
		expect(screen.getAllByRole('alertdialog')).toHaveLength(1);
		screen.getByRole('alertdialog', { name: title });
		await userEvent.click(screen.getByRole('button', { name: 'OK' }));
	}
	expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('what is said while a lock is in front waits behind it, and so does what was said before', async () => {
	alert('You were removed from design');
	const release = holdAlerts();
	alert('You were removed from garden');
	// The first dialog is closed but still in the document; queries by role pass over what is
	// hidden.
	expect(screen.queryByRole('alertdialog')).toBeNull();
	release();
	for (const room of ['design', 'garden']) {
		screen.getByRole('alertdialog', { name: `You were removed from ${room}` });
		await userEvent.click(screen.getByRole('button', { name: 'OK' }));
	}
});

test('a text that is being typed presses no button of an alert that comes up meanwhile, however long the pauses', async () => {
	const field = document.body.appendChild(document.createElement('textarea'));
	// Longer than the 700 ms within which keys count as one text, so after each pause only the
	// place of the focus keeps a key from pressing the button.
	const pause = () => new Promise(resolve => setTimeout(resolve, 800));
	await userEvent.type(field, 'I will');
	alert('Leave room?');
	for (const words of [' be', 'there ', ' now{Enter}', '{Enter}']) {
		await userEvent.keyboard(words);
		await pause();
	}
	expect(screen.queryByRole('alertdialog')).not.toBeNull();
	// Tab moves from the dialog to its button, which makes the Enter after it a deliberate press.
	await userEvent.keyboard('{Tab}{Enter}');
	expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('the answer to a form that was sent by keyboard closes by keyboard, unless somebody is still typing', async () => {
	const field = document.body.appendChild(document.createElement('input'));
	const pause = () => new Promise(resolve => setTimeout(resolve, 800));
	await userEvent.type(field, 'wrong password{Enter}');
	alert('Your password is wrong');
	// An Enter within 700 ms of the last key in the field would be swallowed as part of the text.
	await pause();
	await userEvent.keyboard('{Enter}');
	expect(screen.queryByRole('alertdialog')).toBeNull();

	await userEvent.type(field, 'again{Enter}');
	alert('Your password is wrong');
	// These letters come at once, so they move the focus from the button to the dialog, and the
	// later space and Enter press nothing.
	await userEvent.keyboard('and');
	await pause();
	await userEvent.keyboard(' {Enter}');
	// `getByRole` throws if the alert is gone, so this click also proves that the keys before it
	// left it open.
	await userEvent.click(screen.getByRole('button', { name: 'OK' }));
});

test.each([true, false])('Escape and a tap outside close it only when it may be dismissed (%s)', async cancelable => {
	const removeHandler = onBackPress(() => pressed('screen below'));
	for (const dismiss of [
		() => userEvent.keyboard('{Escape}'),
		() => userEvent.click(screen.getByRole('alertdialog'))
	]) {
		alert('Notice', 'Text', undefined, { cancelable, onDismiss: () => pressed('dismissed') });
		// A click on the text has the paragraph as its target, not the dialog, and so must not
		// count as one outside.
		await userEvent.click(screen.getByText('Text'));
		await dismiss();
		if (!cancelable) await userEvent.click(screen.getByRole('button', { name: 'OK' }));
		expect(screen.queryByRole('alertdialog')).toBeNull();
	}
	// One dismissal for each of the two ways, and no call from the screen below, which Escape must
	// not reach.
	expect(pressed.mock.calls).toEqual(cancelable ? [['dismissed'], ['dismissed']] : []);
	removeHandler();
});

test('a press that was on its way elsewhere when it came up neither answers nor closes it', async () => {
	alert('Closed by Ida', 'Text', [{ text: 'OK', onPress: pressed }], { cancelable: true });
	// A `pageX` above 0 marks a pointer's press. Keys give 0, and would be let through at once.
	const press = (element: Element) =>
		element.dispatchEvent(Object.assign(new MouseEvent('click', { bubbles: true }), { pageX: 70, pageY: 90 }));
	press(screen.getByRole('alertdialog'));
	press(screen.getByRole('button', { name: 'OK' }));
	expect(pressed).not.toHaveBeenCalled();
	await new Promise(resolve => setTimeout(resolve, 400));
	press(screen.getByRole('button', { name: 'OK' }));
	expect([pressed.mock.calls.length, screen.queryByRole('alertdialog')]).toEqual([1, null]);
});
