/*
 * Tests how alerts queue up on a phone: one at a time, shown again if they vanish unanswered, and
 * deaf to presses that come too early. `device.alerts` gains an entry at every showing, so its
 * indexes count showings and not questions.
 */
import { alert } from '@/platform/window/alert';
import { device, setHasty } from './phone';

const shown = () => device.alerts.map(({ title }) => title);

test('on a phone every alert comes up in its turn and gets its answer', () => {
	const answers: string[] = [];
	const ask = (title: string) =>
		alert(title, '', [
			{ text: 'Cancel', style: 'cancel', onPress: () => answers.push(`${title} no`) },
			{ text: 'Send', onPress: () => answers.push(`${title} yes`) }
		]);
	ask('Open?');
	alert('You were removed from design', '', undefined, {
		cancelable: true,
		onDismiss: () => answers.push('read')
	});
	expect(shown()).toEqual(['Open?']);

	// The system has ended the window.
	device.alerts[0]?.dismiss();
	// The question can't be cancelled, so its end without an answer brings it up again as entry 1.
	// The notice still waits.
	expect(shown()).toEqual(['Open?', 'Open?']);
	device.alerts[1]?.press('positive');
	// It may have been too late for the one before.
	device.show(false);
	ask('Away?');
	// Entry 2 is the notice. "Away?" has to wait while the app is out of sight.
	expect(shown()).toHaveLength(3);
	device.show(true);
	// The notice came up again as entry 3 on the return. It is cancelable, so this dismissal
	// counts as read and lets "Away?" follow as entry 4.
	device.alerts[3]?.dismiss();
	device.alerts[4]?.press('negative');
	// Without a window "Turned?" is held back until the app next comes to the front, and is then
	// entry 5.
	device.hasWindow = false;
	ask('Turned?');
	device.hasWindow = true;
	device.show(true);
	device.alerts[5]?.press('positive');
	expect(answers).toEqual(['Open? yes', 'read', 'Away? no', 'Turned? yes']);
});

test('a press that comes too early to be meant for an alert answers and closes none', async () => {
	setHasty(false);
	device.alerts.length = 0;
	const remove = jest.fn();
	alert('Delete?', '', [{ text: 'Delete', onPress: remove }]);
	device.alerts[0]?.press('positive');
	// The early press brought the same alert up a second time and ran nothing.
	expect([shown(), remove.mock.calls.length]).toEqual([['Delete?', 'Delete?'], 0]);
	await new Promise(resolve => setTimeout(resolve, 400));
	device.alerts[1]?.press('positive');
	expect(remove).toHaveBeenCalledTimes(1);

	alert('Closed by Ida', '', undefined, { cancelable: true });
	device.alerts[2]?.dismiss();
	expect(shown().slice(2)).toEqual(['Closed by Ida', 'Closed by Ida']);
	await new Promise(resolve => setTimeout(resolve, 400));
	device.alerts[3]?.dismiss();
	expect(shown()).toHaveLength(4);
	// Set back, so that immediate presses count again.
	setHasty(true);
});
