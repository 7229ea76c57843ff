/*
 * Runs the checkbox in a real composer against a test session, and checks what it shows as well as
 * the flag that is sent with each reply. The outcome depends on the account's preference, the
 * version of the workspace and whether the thread has a record in the database. All tests share
 * one session, so each uses thread ids that suit it and sets its own preference first.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { activeDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { input, press, showComposer } from './testComposer';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
	await addThread('known');
});
afterAll(() => endSession(workspace));

/**
 * The bare record is enough, since the checkbox only counts the records with the thread's id.
 */
async function addThread(id: string): Promise<void> {
	const database = activeDatabase();
	await writeChanges(database, async () => changes => changes.create(database.get('threads'), id, () => {}));
}

const prefer = (alsoSendThreadToChannel: string) =>
	act(() => void store.dispatch(setUser({ alsoSendThreadToChannel })));
const box = () => screen.getByRole<HTMLElement>('checkbox', { name: 'Also send to channel' });
const isChecked = () => box().getAttribute('aria-checked') === 'true';

// Only 'default' looks at the thread: 'known' has a record and gives false, 'new' has none and
// gives true. In the last row the version is below 5.0.0, which outweighs 'always'.
test.each([
	['always', 'known', '8.4.0', true],
	['never', 'new', '8.4.0', false],
	['default', 'known', '8.4.0', false],
	['default', 'new', '8.4.0', true],
	['always', 'known', '4.8.0', false]
])(
	'with the preference %s a reply in a %s thread of %s goes to the room: %s',
	async (preference, tmid, version, goes) => {
		act(() => pretendVersion(workspace, version));
		prefer(preference);
		showComposer([], tmid);
		await waitFor(() => expect(isChecked()).toBe(goes));
		await userEvent.click(box());
		expect(isChecked()).toBe(!goes);
		// The workspace is shared, so the rows and tests that follow need the newer version back.
		act(() => pretendVersion(workspace, '8.4.0'));
	}
);

test('each reply begins with the preference, and the first one makes a new thread a known one', async () => {
	prefer('always');
	const { sent } = showComposer([], 'begun');
	for (const text of ['one', 'two']) {
		await userEvent.type(input(), text);
		await press('Send message');
	}
	expect(sent.mock.calls).toEqual([
		['one', true],
		['two', true]
	]);
	// Without a record for 'begun' the default is checked; the record added next turns it off
	// through the observed count.
	prefer('default');
	expect(isChecked()).toBe(true);
	await act(() => addThread('begun'));
	await waitFor(() => expect(isChecked()).toBe(false));
});

test('what the user has chosen holds until they send, also when others begin the thread meanwhile', async () => {
	prefer('default');
	const { sent, hide } = showComposer([], 'busy');
	await waitFor(() => expect(isChecked()).toBe(true));
	// Two clicks lead back to the checked state, but now as the user's choice, which the new
	// thread record and the hiding below must not override.
	await userEvent.dblClick(box());
	await act(() => addThread('busy'));
	act(() => hide(true));
	act(() => hide(false));
	await userEvent.type(input(), 'reply');
	expect(isChecked()).toBe(true);
	await press('Send message');
	await waitFor(() => expect(sent.mock.calls).toEqual([['reply', true]]));
	// Sending ends the choice, so the default applies again, and the thread has a record by now.
	expect(isChecked()).toBe(false);
});
