/*
 * Checks which picture address an avatar ends up with, how it follows the database, the settings
 * and noted changes, and what it offers to a screen reader or on an older server. The connected
 * avatars mostly share one store and one database, filled before the first test and not reset here
 * in between. Tests that change a tag therefore use people of their own, and a changed setting
 * stays changed for the tests below.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import database, { activeDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import { setUser } from '@/store/actions/login';
import { selectServerSuccess } from '@/store/actions/server';
import { updateSettings } from '@/store/actions/settings';
import { noteChangedAvatar } from '@/store/changedAvatars';
import { rootReducer } from '@/store/rootReducer';
import AvatarOfWorkspace, { AvatarWithEdit } from '.';
import { Avatar } from './Avatar';
import { shownPicture } from './testPicture';

const server = 'https://avatars.example';
/**
 * A function, so that each attempt of `waitFor` reads the picture anew.
 */
const picture = () => shownPicture(screen.getByTestId('avatar'));

const store = createStore(rootReducer);
// The token and the id set here are the `vq_token` and `vq_uid` expected in the addresses below.
beforeAll(async () => {
	store.dispatch(selectServerSuccess({ server, version: '7.0.0', name: null }));
	store.dispatch(setUser({ id: 'me', token: 'secret', username: 'alice' }));
	database.setActiveDB(server);
	const db = activeDatabase();
	await writeChanges(db, async () => changes => {
		for (const username of ['bob', 'carol']) {
			// Gives each a tag made of the name and a 1, such as `bob1`.
			changes.create(db.get('users'), username, row => Object.assign(row, { username, avatarETag: `${username}1` }));
		}
	});
});

it('follows the picture of whoever it shows', async () => {
	const show = (text: string) => (
		<Provider store={store}>
			<AvatarOfWorkspace text={text} type='d' />
		</Provider>
	);
	const { rerender } = render(show('bob'));
	await waitFor(() => expect(picture()).toContain('&vq_token=secret&vq_uid=me&etag=bob1'));

	const db = activeDatabase();
	const bob = await db.get('users').find('bob');
	await act(() => db.write(() => bob.update(row => Object.assign(row, { avatarETag: 'bob2' }))));
	await waitFor(() => expect(picture()).toContain('etag=bob2'));

	rerender(show('carol'));
	// Checked without waiting: bob's tag must be gone at once, before carol's has been read, or
	// her address would carry his.
	expect(picture()).not.toContain('etag');
	await waitFor(() =>
		expect(picture()).toContain('/avatar/carol?format=png&size=25&vq_token=secret&vq_uid=me&etag=carol1')
	);

	// With this setting off, the address must no longer contain the token.
	act(() => void store.dispatch(updateSettings('Accounts_AvatarBlockUnauthenticatedAccess', false)));
	expect(picture()).not.toContain('secret');
});

it('follows somebody of whom nothing was stored when they were first shown', async () => {
	render(
		<Provider store={store}>
			<AvatarOfWorkspace text='dan' type='d' />
		</Provider>
	);
	// Lets the first lookup end without a result, so that the row created below has to reach an
	// avatar that is already shown.
	await act(async () => {});
	const db = activeDatabase();
	await act(() =>
		writeChanges(db, async () => changes => {
			changes.create(db.get('users'), 'dan', row => Object.assign(row, { username: 'dan', avatarETag: 'dan1' }));
		})
	);
	await waitFor(() => expect(picture()).toContain('etag=dan1'));
});

it("shows the new picture of somebody of whom nothing is stored, and none of a room's of that name", async () => {
	const show = (type?: string) =>
		render(
			<Provider store={store}>
				<AvatarOfWorkspace text='erin' type={type} />
			</Provider>
		);
	const { unmount } = show();
	// The database has no row for erin, so the tag can come only from this note.
	act(() => noteChangedAvatar(server, 'erin', 'erin1'));
	expect(picture()).toContain('etag=erin1');
	// Taken away again, it must not come back from a cache.
	act(() => noteChangedAvatar(server, 'erin', ''));
	// An empty tag becomes `none` with a number, so the address differs from those used before.
	expect(picture()).toMatch(/etag=none\d+/);
	unmount();
	show('c');
	// Gives pending work time to finish; otherwise the missing tag could merely be late.
	await act(async () => {});
	expect(picture()).not.toContain('etag');
});

it('is one stop for a screen reader, with or without a press', () => {
	const press = jest.fn();
	const { rerender } = render(<Avatar server={server} text='bob' />);
	screen.getByRole('img', { name: "bob's avatar" });
	rerender(<Avatar server={server} text='bob' onPress={press} />);
	// With a press, the button carries the name, and an image of the same name would be a second
	// stop.
	expect(screen.queryByRole('img', { name: "bob's avatar" })).toBeNull();
	fireEvent.click(screen.getByRole('button', { name: "bob's avatar" }));
	expect(press).toHaveBeenCalledTimes(1);
});

it('takes an address for nothing but an address', () => {
	// Only the quote changes, to `%22`; the rest of the address stays as it is.
	render(<Avatar server={server} avatar='https://a.example/b.png"c' isStatic />);
	expect(picture()).toBe('https://a.example/b.png%22c');
});

it('shows a picked picture as it is, and nothing outside a workspace', () => {
	const { rerender } = render(<Avatar server={server} avatar='https://files.example/picked.png' isStatic />);
	expect(picture()).toBe('https://files.example/picked.png');
	// This inner `Avatar` gets its workspace only as a prop, so without `server` and address it
	// draws nothing.
	rerender(<Avatar text='bob' />);
	expect(screen.queryByTestId('avatar')).toBeNull();
});

// Each row has a version and the number of edit buttons expected. An empty version gets none, like
// one that is too old.
it.each([
	['7.0.0', 1],
	['3.5.9', 0],
	['', 0]
])('offers to change the picture on version "%s": %d', (version, count) => {
	// A store of its own for each row, since the shared one holds version 7.0.0.
	const ofVersion = createStore(rootReducer);
	ofVersion.dispatch(selectServerSuccess({ server, version, name: null }));
	render(
		<Provider store={ofVersion}>
			<AvatarWithEdit text='alice' handleEdit={() => {}} />
		</Provider>
	);
	// `queryAllByTestId` returns an empty list where `getByTestId` would throw, so one check
	// covers both counts.
	expect(screen.queryAllByTestId('avatar-edit-button')).toHaveLength(count);
});
