/*
 * Takes the translation screen through one long session against a test workspace: choosing a
 * language, switching translation on, refused changes, answers that come late and a change in the
 * database. Each step starts from the state that the one before has left, so their order matters.
 * The screen is checked against both what the user sees and what the workspace has stored.
 */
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
	// Only the selected row has a mark whose test id ends in -check, so comparing the whole list
	// also shows that no second language is marked.
	const chosen = () => screen.queryAllByTestId(/-check$/).map(({ dataset }) => dataset.testid);
	const toggle = () => fireEvent.click(screen.getByText('Enable auto-translate'));
	const isOn = () => !!screen.queryByRole('switch', { name: /^Enable/, checked: true });

	fireEvent.click(german);
	await waitFor(() => expect(chosen()).toEqual(['auto-translate-view-de-check']));
	toggle();
	const alice = workspace.records.people.named('alice');
	const settings = () => alice && workspace.records.rooms.subscription(alice, RID);
	await waitFor(() => expect(settings()).toMatchObject({ autoTranslate: true, autoTranslateLanguage: 'de' }));

	const refuseToggle = () => {
		workspace.traffic.refuseNext('autoTranslate.saveSettings', new Refusal('error-not-allowed', 'Not allowed'));
		toggle();
	};
	refuseToggle();
	// The switch moves at once, before the refusal arrives, and then goes back to on.
	expect(isOn()).toBe(false);
	await waitFor(() => expect(isOn()).toBe(true));
	refuseToggle();
	// Two quick taps go off and on again, so the switch reads on before either answer has come.
	refuseToggle();
	expect(isOn()).toBe(true);
	const sent = () => workspace.traffic.named('autoTranslate.saveSettings').length;
	// One request for the language, one for switching on and three refused ones make 5.
	await waitFor(() => expect(sent()).toBe(5));
	// Leaves time for the late refusals to be handled; one that undid the wrong tap would show
	// now.
	await act(() => new Promise(resolve => setTimeout(resolve, 100)));
	expect(isOn()).toBe(true);

	const release = workspace.traffic.holdNextAnswer('autoTranslate.saveSettings');
	fireEvent.click(screen.getByTestId('auto-translate-view-en'));
	// The workspace has saved English though its answer is still held, so Dutch is chosen while
	// the first request is open. When that answer is released, it must not move the mark back.
	await waitFor(() => expect(settings()).toMatchObject({ autoTranslateLanguage: 'en' }));
	fireEvent.click(screen.getByTestId('auto-translate-view-nl'));
	await waitFor(() => expect(chosen()).toEqual(['auto-translate-view-nl-check']));
	release();
	await act(() => new Promise(resolve => setTimeout(resolve, 100)));
	expect(chosen()).toEqual(['auto-translate-view-nl-check']);

	const row = await roomRow();
	// Writes straight to the stored row, as no tap here would, to see that the screen follows the
	// database.
	await act(() => activeDatabase().write(() => row.update(() => copyFields(row, { autoTranslateLanguage: 'de' }))));
	expect(chosen()).toEqual(['auto-translate-view-de-check']);
	await endSession(workspace);
});
