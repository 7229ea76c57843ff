/*
 * Runs the status screen against a test workspace and checks what is sent, what the store holds
 * afterwards and what stays in the form. Each test starts an account, acts through test IDs and
 * reads the recorded requests. Only the date and time dialogs are mocked. Saving is asynchronous,
 * so results are awaited and not read straight after a press.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { chooseDate, chooseTime } from '@/platform/input/dateTimeDialogs';
import { endSession } from '@/server/testSession';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../../../workspace/startWorkspace';
import { startAccount } from '../testAccount';
import { StatusView } from '.';
import { getInitialClearAfterState } from './clearAfter';

// The mocks answer undefined until a test queues a moment for them.
jest.mock('@/platform/input/dateTimeDialogs', () => ({ chooseDate: jest.fn(), chooseTime: jest.fn() }));

let workspace: Workspace;
// Needs the variable above, so a test that starts its account without show has to assign it too.
afterEach(() => endSession(workspace));

async function show(options?: WorkspaceOptions): Promise<void> {
	// The parentheses are required: a statement that begins with a brace would be read as a block.
	({ workspace } = await startAccount(options));
	await showScreen('StatusView', StatusView, undefined);
}

const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));
const write = (text: string) => fireEvent.change(screen.getByTestId('status-view-input'), { target: { value: text } });
const canSave = () => screen.getByTestId('status-view-submit').getAttribute('aria-disabled') !== 'true';
/**
 * The latest request only, and undefined before the first, which lets waitFor try again until it
 * is there.
 */
const sent = () => workspace.traffic.named('users.setStatus').at(-1)?.given;
const soon = (minutes: number) => new Date(Date.now() + minutes * 60_000);

test('older workspaces get no end, and a text has its limit', async () => {
	// One minor version below the 8.6.0 from which the screen offers an end.
	await show({ version: '8.5.0' });
	expect(screen.queryByTestId('status-view-clear-after')).toBeNull();
	// One character over the limit blocks saving; exactly 120 are accepted and arrive uncut.
	write('x'.repeat(121));
	expect(canSave()).toBe(false);
	write('x'.repeat(120));
	press('status-view-busy');
	press('status-view-submit');
	// toEqual would fail on an end in the request, even on null, so this also shows that older
	// workspaces are sent none.
	await waitFor(() => expect(sent()).toEqual({ status: 'busy', message: 'x'.repeat(120) }));
	await waitFor(() =>
		expect(store.getState().login.user).toMatchObject({ status: 'busy', statusText: 'x'.repeat(120) })
	);
});

test('an end is counted from the moment of saving, and can be taken away', async () => {
	await show({ version: '8.6.0' });
	press('status-view-clear-after');
	press('status-clear-after-30');
	await waitFor(() => expect(canSave()).toBe(true));
	const pressedAt = Date.now();
	press('status-view-submit');
	await waitFor(() => expect(store.getState().login.user.statusExpiresAt).toBeDefined());
	const { expiresAt } = sent() as { expiresAt: string };
	// Together the two checks leave one minute of play: saved at 12:00:00, the end must lie from
	// 12:30:00 up to just before 12:31:00.
	expect(Date.parse(expiresAt) - pressedAt - 30 * 60_000).toBeLessThan(60_000);
	expect(Date.parse(expiresAt)).toBeGreaterThanOrEqual(pressedAt + 30 * 60_000);

	press('status-view-clear-after');
	press('status-clear-after-never');
	press('status-view-submit');
	// Taking the end away is sent as an explicit null.
	await waitFor(() => expect(sent()).toMatchObject({ expiresAt: null }));
	await waitFor(() => expect(store.getState().login.user.statusExpiresAt).toBeUndefined());
});

test('a moment that has passed is refused, and one to come is sent as it is', async () => {
	await show({ version: '8.6.0' });
	const choose = (moment: Date | null) => {
		// Queued before the press, as the dialogs are asked right after it. Each call serves one
		// round through both of them.
		jest.mocked(chooseDate).mockResolvedValueOnce(new Date());
		jest.mocked(chooseTime).mockResolvedValueOnce(moment);
		press('status-clear-after-custom');
	};
	press('status-view-clear-after');
	// One minute ago, so the alert must appear. The sheet stays open behind it, and the next
	// choice needs no new press on the row.
	choose(soon(-1));
	await screen.findByText('Choose a time that is still to come.');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	// Null stands for giving up in the time dialog.
	choose(null);
	// Waits until the second round has reached the time dialog; checked earlier, the disabled
	// button would prove nothing about it.
	await waitFor(() => expect(chooseTime).toHaveBeenCalledTimes(2));
	expect(canSave()).toBe(false);
	const moment = soon(90);
	choose(moment);
	await waitFor(() => expect(canSave()).toBe(true));
	press('status-view-submit');
	await waitFor(() => expect(sent()).toMatchObject({ expiresAt: moment.toISOString() }));
});

test('what could not be saved stays in the form', async () => {
	await show();
	// Has to be set up before the press, since it applies to the next request of that name.
	workspace.traffic.refuseNext('users.setStatus', new Refusal('error-not-allowed', 'Not today'));
	write('Away for lunch');
	press('status-view-submit');
	await screen.findByText('Not today');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	expect(screen.getByTestId('status-view-input')).toHaveProperty('value', 'Away for lunch');
	expect(canSave()).toBe(true);
	// Once the store holds the same text, the form has nothing left to save.
	store.dispatch(setUser({ statusText: 'Away for lunch' }));
	await waitFor(() => expect(canSave()).toBe(false));
});

test('whoever writes on while the status is being saved keeps the form', async () => {
	await show();
	// Holds the answer back, so that the text can change while the request is under way.
	const answer = workspace.traffic.holdNext('users.setStatus');
	write('Away');
	press('status-view-submit');
	await waitFor(() => expect(sent()).toMatchObject({ message: 'Away' }));
	write('Away for lunch');
	answer();
	await waitFor(() => expect(store.getState().login.user.statusText).toBe('Away'));
	expect(screen.getByTestId('status-view-input')).toHaveProperty('value', 'Away for lunch');
	// The store now has the first text and the field the longer one, so there is something to save
	// again.
	expect(canSave()).toBe(true);
});

test('a status that the workspace tells only after the login is not overwritten by a new text', async () => {
	({ workspace } = await startAccount());
	// Set before the screen is shown, which is why show is not used here: the form must open with
	// the old status.
	store.dispatch(setUser({ status: 'offline', statusText: '' }));
	await showScreen('StatusView', StatusView, undefined);
	write('Reading');
	// The status changes under the open form. The user has touched only the text, so the request
	// must carry busy and not the offline it opened with.
	act(() => void store.dispatch(setUser({ status: 'busy' })));
	press('status-view-submit');
	await waitFor(() => expect(sent()).toEqual({ status: 'busy', message: 'Reading' }));
});

// A missing, unreadable or past end opens as no end at all. Only one still to come is kept, as a
// custom moment; the year 2999 keeps that case in the future.
test.each([
	[undefined, { value: '' }],
	['no time', { value: '' }],
	['2020-01-01T00:00:00.000Z', { value: '' }],
	['2999-01-01T00:00:00.000Z', { value: 'custom', customDate: new Date('2999-01-01T00:00:00.000Z') }]
])('a stored end of %p opens as %j', (expiresAt, state) => {
	expect(getInitialClearAfterState(expiresAt)).toEqual(state);
});
