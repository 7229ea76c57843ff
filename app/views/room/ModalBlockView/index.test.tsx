/*
 * Drives the form through its screen, as a user does, and compares what is shown with what the app
 * was sent. Before each test a booking form is opened in a room of a test workspace, and
 * afterwards that session ends. Requests go through a mock that calls the real function, so the
 * workspace records them and the helpers read them from there, while a single test can replace one
 * answer. What the app sends back later is played in through handlePayloadUserInteraction or
 * tellForm.
 */
import { act, cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { NavigationService } from '@/lib/navigation/navigationService';
import { noteWriting } from '@/lib/waits/writing';
import { interactWithApp } from '@/server/calls/apps';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { startInRoom } from '@/services/messages/testRoom';
import { connectSuccess, disconnect } from '@/store/actions/connect';
import { store } from '@/store/holder';
import { generateTriggerId, handlePayloadUserInteraction, type ModalData, triggerCancel } from '@/ui-kit/interactions';
import { followForm, tellForm } from '@/ui-kit/openForms';
import { Nothing, showScreen } from '@/views/testScreen';
import { bookingForm } from '../../../../workspace/records/workshop';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { ModalBlockView } from '.';

// The mock passes calls on to the real function by default. A test that queues an answer with
// mockResolvedValueOnce keeps just that one call from the workspace.
jest.mock('@/server/calls/apps', () => {
	const apps = jest.requireActual('@/server/calls/apps');
	return { ...apps, interactWithApp: jest.fn(apps.interactWithApp) };
});

const APP = '/api/apps/ui.interaction/bicycle-workshop/';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	const view = bookingForm('booking room0000000000001');
	const data = { appId: 'bicycle-workshop', viewId: view.id, triggerId: 'old', view };
	await showScreen('ModalBlockView', ModalBlockView, { data }, { RoomView: Nothing });
});
afterEach(() => endSession(workspace));

const type = (name: string, value: string) =>
	fireEvent.change(screen.getByTestId(`input-${name}`), { target: { value } });
const textOf = (name: string) => (screen.getByTestId(`input-${name}`) as HTMLInputElement).value;
const submit = () => fireEvent.click(screen.getByTestId('submit-modal-uikit'));
/**
 * Block actions, submits and cancels all go to the same path, so the counts in the tests add them
 * up in the order in which they were sent.
 */
const told = () => workspace.traffic.named(APP).map(({ given }) => given as Record<string, unknown>);
/**
 * Reads the last request and merges its blocks into one object, so { a: { name: 'Jun' }, b: {
 * hour: '09:30' } } becomes { name: 'Jun', hour: '09:30' }. A request without a view gives an
 * empty object.
 */
const state = () => {
	const { view } = (told().at(-1)?.payload ?? {}) as { view?: { state: Record<string, object> } };
	return Object.assign({}, ...Object.values(view?.state ?? {}));
};

test('what was typed stays when the app refuses it, adds a field, or asks for more, and is what the app gets', async () => {
	type('name', 'Jun');
	submit();
	// The second press comes while the first is still under way and must not send anything, which
	// the count of one below confirms.
	submit();
	expect(await screen.findByText('What shall we mend?')).toBeTruthy();
	expect(screen.getByTestId('input-fault').getAttribute('aria-label')).toContain('What shall we mend?');
	expect(told()).toHaveLength(1);
	expect(state()).toEqual({ name: 'Jun', date: '2030-03-05', hour: '09:30', payment: 'card' });

	const field = screen.getByTestId('input-name');
	fireEvent.click(screen.getByRole('button', { name: 'Add a bicycle' }));
	type('fault', 'A noise');
	await screen.findByTestId('input-bicycle-2');
	// The same field, with the keyboard that belongs to it.
	expect(screen.getByTestId('input-name')).toBe(field);
	expect([textOf('name'), textOf('fault')]).toEqual(['Jun', 'A noise']);

	submit();
	await screen.findByTestId('input-telephone');
	expect(screen.queryByTestId('input-fault')).toBeNull();
	type('telephone', '1');
	submit();
	// The four are the refused submit, the press on the button, the submit that led to the next
	// step and the one just made.
	await waitFor(() => expect(told()).toHaveLength(4));
	// The field for the fault has left the screen, but answers from earlier steps stay in the form
	// and are sent along.
	expect(state()).toMatchObject({ name: 'Jun', fault: 'A noise', telephone: '1', language: 'English' });
});

test('of two choices the latest counts, however late the app hears of them', async () => {
	// With the answer to the button held back, the submit overtakes it. The choice is in the state
	// all the same, because it is kept before the app is called.
	const release = workspace.traffic.holdNextAnswer(APP);
	fireEvent.click(screen.getByRole('button', { name: 'Add a bicycle' }));
	await waitFor(() => expect(told()).toHaveLength(1));
	type('name', 'Jun');
	submit();
	await waitFor(() => expect(told()).toHaveLength(2));
	expect(state()).toMatchObject({ name: 'Jun', add: '1' });
	// The late answer brings new blocks, and these must not undo the name that was typed in the
	// meantime.
	await act(async () => release());
	await screen.findByTestId('input-bicycle-2');
	expect(textOf('name')).toBe('Jun');
});

test('a choice that the app could not be told is neither shown nor sent', async () => {
	const options = ['Brakes', 'Tyres'].map(text => ({ text, value: text }));
	const accessory = { type: 'static_select', actionId: 'part', options };
	const view = {
		...bookingForm('booking room0000000000001'),
		blocks: [{ type: 'section', text: 'Which?', accessory }]
	};
	const triggerId = generateTriggerId('bicycle-workshop');
	act(() => void handlePayloadUserInteraction('modal.update', { triggerId, view }));
	const shown = () => screen.getByTestId('select-part').getAttribute('aria-label');

	async function choose(part: string) {
		fireEvent.click(screen.getByTestId('select-part'));
		await act(async () => fireEvent.click(screen.getByTestId(`multi-select-item-${part}`)));
	}
	await choose('brakes');
	await waitFor(() => expect(told()).toHaveLength(1));
	// This refusal makes the block action fail, and the form then puts back the answer that stood
	// there before, which is Brakes.
	workspace.traffic.refuseNext(APP, new Refusal('error-app', 'The app is asleep', 500));
	await choose('tyres');
	await waitFor(() => expect(shown()).toBe('Brakes'));
	submit();
	await waitFor(() => expect(told()).toHaveLength(3));
	expect(state()).toMatchObject({ part: 'Brakes' });

	// One that it has heard of is, whatever it answers.
	jest.mocked(interactWithApp).mockResolvedValueOnce('{"type":"contextual_bar.open"}');
	await choose('tyres');
	expect(shown()).toBe('Tyres');
	submit();
	// Only the submit adds to the count, since the queued answer kept the last choice from
	// reaching the workspace.
	await waitFor(() => expect(told()).toHaveLength(4));
	expect(state()).toMatchObject({ part: 'Tyres' });
});

test('an app may fill in what the user has left alone', async () => {
	type('name', 'Jun');
	const view = bookingForm('booking room0000000000001');
	const proposals = { name: 'Ada', fault: 'Brakes', payment: 'cash' };
	const blocks = view.blocks.map(block => {
		const { element } = block as { element?: { actionId: keyof typeof proposals } };
		// Elements without a proposal stay as they are. The others get an initial value, which the
		// form lays beneath the user's own answers, so Ada gives way to Jun.
		const initialValue = element && proposals[element.actionId];
		return initialValue ? { ...block, element: { ...element, initialValue } } : block;
	});
	const triggerId = generateTriggerId('bicycle-workshop');
	act(() => void handlePayloadUserInteraction('modal.update', { triggerId, view: { ...view, blocks } }));
	expect([textOf('name'), textOf('fault')]).toEqual(['Jun', 'Brakes']);
	expect(screen.getByTestId('select-payment').getAttribute('aria-label')).toBe('Payment, Cash');
	submit();
	await waitFor(() => expect(told()).toHaveLength(1));
	expect(state()).toMatchObject({ name: 'Jun', fault: 'Brakes', payment: 'cash' });
});

test('a form that is discarded while it waits for the connection is not sent after all', async () => {
	act(() => void store.dispatch(disconnect()));
	type('name', 'Jun');
	submit();
	// Taking the screen away ends the acts of a form that isn't done, and the submit that waits
	// for the connection is one of them.
	cleanup();
	store.dispatch(connectSuccess());
	const viewId = 'booking room0000000000001';
	// By the time this has been awaited the connection is back, so a submit that was still waiting
	// would show up beside the viewClosed request.
	await triggerCancel({ viewId, appId: 'bicycle-workshop', view: { state: {} } }, connectedWorkspace());
	expect(told()).toEqual([expect.objectContaining({ type: 'viewClosed' })]);
});

test('a form that has closed comes back with what was typed when the app refuses it after all', async () => {
	// Nothing is really pushed. The test takes the parameters from the call and opens the screen
	// with them itself.
	const push = jest.spyOn(NavigationService, 'push').mockImplementation();
	// An empty answer counts as done, so the form leaves and then listens for a late refusal.
	// Clearing the mock first drops the calls of earlier tests.
	jest.mocked(interactWithApp).mockClear().mockResolvedValueOnce('');
	type('name', 'Jun');
	submit();
	await waitFor(() => expect(screen.queryByTestId('modal-block-view-loading')).toBeNull());
	const [, sent] = jest.mocked(interactWithApp).mock.lastCall ?? [];
	// The late errors have to carry the trigger id of the submit they answer, so it is taken from
	// the request itself.
	const { triggerId } = sent as { triggerId: string };
	const errors = { fault: 'What shall we mend?' };
	// But not over what they are writing by then.
	noteWriting();
	handlePayloadUserInteraction('errors', { triggerId, viewId: 'booking room0000000000001', errors });
	expect(push).not.toHaveBeenCalled();
	await waitFor(() => expect(push).toHaveBeenCalled(), { timeout: 3000 });
	const [[, params]] = push.mock.calls as unknown as [[string, { data: ModalData }]];
	cleanup();
	await showScreen('ModalBlockView', ModalBlockView, params);
	// The name comes from the answers handed over with the push, since the first screen and its
	// state are gone.
	expect(textOf('name')).toBe('Jun');
	expect(screen.getByText(errors.fault)).toBeTruthy();
});

test('a form that is done goes with the steps that have led to it, up to the one in which the app goes on', async () => {
	cleanup();
	const form = (viewId: string) => ({ appId: 'bicycle-workshop', viewId });
	const [first, second] = [form('first'), form('second')];
	const heard: unknown[] = [];
	const stop = followForm(first, event => heard.push(event));
	const view = bookingForm('second');
	const params = { data: { ...second, triggerId: 'old', view }, previous: first };
	await showScreen('ModalBlockView', ModalBlockView, params, { RoomView: Nothing });
	// The app goes on in the first form, which therefore must not be told that it is done.
	act(() => void tellForm(second, { isDone: true, next: first }));
	expect(heard).toEqual([]);
	cleanup();
	// A form finishes only once, so the case without a next form needs a fresh screen.
	await showScreen('ModalBlockView', ModalBlockView, params, { RoomView: Nothing });
	act(() => void tellForm(second, { isDone: true }));
	expect(heard).toEqual([{ isDone: true }]);
	stop();
});

test('an error that belongs to no field stands above them', () => {
	const triggerId = generateTriggerId('bicycle-workshop');
	const errors = { hours: 'Closed on Mondays', name: 'Who are you?' };
	const answer = { triggerId, viewId: 'booking room0000000000001', errors };
	act(() => void handlePayloadUserInteraction('errors', answer));
	const shown = within(screen.getByTestId('modal-block-view'));
	// Matches come in the order of the document. The error for hours, which no field has as its
	// action, must therefore stand before the one for name.
	expect(shown.getAllByText(/Closed|Who are/).map(({ textContent }) => textContent)).toEqual(Object.values(errors));
});

test('nobody changes a form but its app, as an answer to its user', () => {
	const view = { ...bookingForm('booking room0000000000001'), blocks: [] };
	// No act of the user belongs to this trigger id, so the update is dropped. Had it been taken,
	// its empty blocks would have removed the name field.
	expect(handlePayloadUserInteraction('modal.update', { triggerId: 'guessed', appId: 'other', view })).toBeUndefined();
	expect(screen.getByTestId('input-name')).toBeTruthy();
});
