/*
 * Checks what the list of a message's readers shows while it loads, when it is filled, when it is
 * empty and when the request fails. Each test sets through ls how far the members have read, then
 * holds or refuses the request before the screen opens.
 */
import { fireEvent, screen } from '@testing-library/react';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import { ReadReceiptView } from '.';

test('names the readers with the time, and leaves out who has no name', async () => {
	const settings = { Message_Read_Receipt_Enabled: true };
	const workspace = await startInRoom([{ _id: 'hello', from: 'alice', text: 'Hello' }], { settings });
	store.dispatch(updateSettings('Message_TimeAndDateFormat', 'D.M.YYYY'));
	const { people, rooms } = workspace.records;
	for (const name of ['bob', 'carol']) {
		const reader = people.named(name);
		const own = reader && rooms.subscription(reader, RID);
		// Both readers get the same time, so only the missing name sets carol apart. Noon in UTC
		// is the 4th of May in nearly every time zone.
		if (own) rooms.updateSubscription(own, { ls: new Date('2036-05-04T12:00:00Z') });
	}
	Object.assign(people.named('carol') ?? {}, { username: undefined });
	const release = workspace.traffic.holdNext('chat.getMessageReadReceipts');
	await showScreen('ReadReceiptsView', ReadReceiptView, { messageId: 'hello' });
	// The answer is still held here, and an empty list must not be announced before it has come.
	expect(screen.queryByText('No read receipts')).toBeNull();
	release();
	expect(await screen.findByText('@bob')).toBeTruthy();
	expect(screen.getAllByText('4.5.2036')).toHaveLength(1);
	await endSession(workspace);
});

test('says when nobody has read it, but only if the workspace says so', async () => {
	const settings = { Message_Read_Receipt_Enabled: true };
	const workspace = await startInRoom([{ _id: 'hello', from: 'alice', text: 'Hello' }], { settings });
	const { people, rooms } = workspace.records;
	for (const member of people.all()) {
		const own = rooms.subscription(member, RID);
		// A time in 1970 lies before the message, so no member counts as a reader, not even its
		// sender.
		if (own) rooms.updateSubscription(own, { ls: new Date(0) });
	}
	// Only the next request is refused, so trying again gets the real, empty list.
	workspace.traffic.refuseNext('chat.getMessageReadReceipts', new Refusal('error-busy', 'Busy', 500));
	await showScreen('ReadReceiptsView', ReadReceiptView, { messageId: 'hello' });
	const again = await screen.findByRole('button', { name: 'Try again' });
	expect(screen.queryByText('No read receipts')).toBeNull();
	fireEvent.click(again);
	expect(await screen.findByText('No read receipts')).toBeTruthy();
	await endSession(workspace);
});
