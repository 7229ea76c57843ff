import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import { AutoTranslateView } from '.';

test('shows what the workspace has taken, from here or from another device', async () => {
	const workspace = await startInRoom();
	await showScreen('AutoTranslateView', AutoTranslateView, { rid: RID, room: { rid: RID } });
	const german = await screen.findByTestId('auto-translate-view-de');
	const chosen = () => screen.queryAllByTestId(/-check$/).map(({ dataset }) => dataset.testid);
	const toggle = () => screen.getByRole('switch') as HTMLInputElement;

	fireEvent.click(german);
	await waitFor(() => expect(chosen()).toEqual(['auto-translate-view-de-check']));
	fireEvent.click(toggle());
	const alice = workspace.records.people.named('alice');
	const settings = () => alice && workspace.records.rooms.subscription(alice, RID);
	await waitFor(() => expect(settings()).toMatchObject({ autoTranslate: true, autoTranslateLanguage: 'de' }));

	const refuseToggle = () => {
		workspace.traffic.refuseNext('autoTranslate.saveSettings', new Refusal('error-not-allowed', 'Not allowed'));
		fireEvent.click(toggle());
	};
	refuseToggle();
	expect(toggle().checked).toBe(false);
	await waitFor(() => expect(toggle().checked).toBe(true));
	refuseToggle();
	refuseToggle();
	expect(toggle().checked).toBe(true);
	const sent = () => workspace.traffic.named('autoTranslate.saveSettings').length;
	await waitFor(() => expect(sent()).toBe(5));
	await act(() => new Promise(resolve => setTimeout(resolve, 100)));
	expect(toggle().checked).toBe(true);

	const release = workspace.traffic.holdNextAnswer('autoTranslate.saveSettings');
	fireEvent.click(screen.getByTestId('auto-translate-view-en'));
	await waitFor(() => expect(settings()).toMatchObject({ autoTranslateLanguage: 'en' }));
	fireEvent.click(screen.getByTestId('auto-translate-view-nl'));
	await waitFor(() => expect(chosen()).toEqual(['auto-translate-view-nl-check']));
	release();
	await act(() => new Promise(resolve => setTimeout(resolve, 100)));
	expect(chosen()).toEqual(['auto-translate-view-nl-check']);

	const row = await roomRow();
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, { autoTranslateLanguage: 'de' }))));
	expect(chosen()).toEqual(['auto-translate-view-de-check']);
	await endSession(workspace);
});
