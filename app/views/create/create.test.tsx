/*
 * Tests the form for a new channel and the selection that feeds it, against the real reducers in a
 * fresh store for each test. The form is driven through the page as a user would drive it, and the
 * outcome is read from the `CREATE_CHANNEL_REQUEST` actions that reach the store. The hook for the
 * selection is tested by itself, through what it returns and what it leaves in the store.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { alert } from '@/platform/window/alert';
import { loginSuccess } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { addUser } from '@/store/actions/selectedUsers';
import { addSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import type { NewRoom } from '@/store/types';
import { CreateChannelView } from './CreateChannelView';
import { useSelection } from './SelectedUsersView/useSelection';

// Replaces the module's functions with mocks, so no dialog opens and the last test can check what
// would have been said.
jest.mock('@/platform/window/alert');

const Stack = createNativeStackNavigator();
/**
 * The role `user` is what the permissions below are granted to or withheld from.
 */
const me = { id: 'me', token: 't', username: 'alice', name: 'Alice', roles: ['user'] };
const bob = { _id: 'b', name: 'bob', fname: 'Bob Lindqvist' };

// A new store keeps picked people, rights and settings of one test out of the next. The login
// comes first because rights depend on the user's roles.
beforeEach(() => {
	initStore(legacy_createStore(rootReducer));
	store.dispatch(loginSuccess(me));
});

const Wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;

/**
 * Opens the form with bob picked and the given rights. For `['create-c']` the permissions become
 * `{ 'create-c': ['user'] }`, which fits the role of `me`.
 */
async function openForm(rights: readonly string[], params = {}) {
	store.dispatch(setPermissions(Object.fromEntries(rights.map(right => [right, ['user']]))));
	store.dispatch(addUser(bob));
	// The spy must be in place before rendering, because components take `dispatch` from the store
	// when they render. The real dispatch still runs behind it.
	const dispatch = jest.spyOn(store, 'dispatch');
	await act(async () =>
		render(
			<NavigationContainer>
				<Stack.Navigator>
					<Stack.Screen name='CreateChannelView' component={CreateChannelView} initialParams={params} />
				</Stack.Navigator>
			</NavigationContainer>,
			{ wrapper: Wrapper }
		)
	);
	return {
		submit: () => userEvent.click(screen.getByTestId('create-channel-submit')),
		// The pattern ties only the beginning of the switch's accessible name, so further text may
		// follow the label.
		toggle: (name: string) => fireEvent.click(screen.getByRole('switch', { name: new RegExp(`^${name}`) })),
		// Gives the data of each request in the order sent; other actions become empty arrays,
		// which `flatMap` drops. An empty result thus means that nothing was requested.
		requests: () =>
			dispatch.mock.calls.flatMap(([action]) =>
				action.type === 'CREATE_CHANNEL_REQUEST' ? [(action as unknown as { data: NewRoom }).data] : []
			)
	};
}

test('a name of blanks is refused; a good one goes out trimmed, once, with those picked', async () => {
	const { submit, requests } = await openForm(['create-c', 'create-p'], { teamId: 'team' });
	await userEvent.type(screen.getByTestId('create-channel-name'), '   ');
	await submit();
	expect(screen.getByText('Channel name required')).toBeTruthy();
	expect(requests()).toEqual([]);
	await userEvent.type(screen.getByTestId('create-channel-name'), 'garden ');
	await submit();
	// Submits a second time after the click; the expectation below still holds exactly one
	// request.
	await userEvent.type(screen.getByTestId('create-channel-name'), '{Enter}');
	const kind = { type: true, readOnly: false, broadcast: false, encrypted: false };
	expect(requests()).toEqual([{ name: 'garden', users: ['bob'], ...kind, isTeam: false, teamId: 'team' }]);
});

// Each row gives the rights, the switches pressed in order, and the part of the request that must
// result. With both rights a channel starts out private, so one press makes it public; with a
// single right the press on `Private` changes nothing. Taking back a broadcast leaves `readOnly`
// on.
test.each([
	['both rights', ['create-c', 'create-p'], ['Private'], { type: false }],
	['the right to private rooms', ['create-p'], ['Private'], { type: true }],
	['the right to public rooms', ['create-c'], ['Private'], { type: false }],
	['a broadcast', ['create-p'], ['Broadcast', 'Read only'], { broadcast: true, readOnly: true }],
	['a broadcast no more', ['create-p'], ['Broadcast', 'Broadcast'], { broadcast: false, readOnly: true }]
])('the switches follow each other with %s', async (_, rights, presses, kind) => {
	const { toggle, requests } = await openForm(rights);
	for (const name of presses) toggle(name);
	await userEvent.type(screen.getByTestId('create-channel-name'), 'garden{Enter}');
	expect(requests()).toEqual([expect.objectContaining(kind)]);
});

test('a channel meant to be private is never made public, whatever rights are lost meanwhile', async () => {
	const { toggle, requests } = await openForm(['create-c', 'create-p']);
	// The right to private rooms goes to a role that the user lacks, while the form is already
	// open.
	act(() => void store.dispatch(setPermissions({ 'create-c': ['user'], 'create-p': ['admin'] })));
	await userEvent.type(screen.getByTestId('create-channel-name'), 'garden{Enter}');
	expect(requests()).toEqual([expect.objectContaining({ type: true })]);
	toggle('Private');
	// Once switched off, the switch is disabled, as the right needed for turning it on again is
	// gone.
	expect(screen.getByRole('switch', { name: /^Private/, checked: false }).getAttribute('aria-disabled')).toBe('true');
});

// bob has the full name `Bob Lindqvist`, yet the chip must read `bob` although the setting for
// special room names is on.
test('those picked are called as their direct messages are, not as rooms with special names', async () => {
	store.dispatch(addSettings({ UI_Allow_room_names_with_special_chars: true }));
	await openForm(['create-c']);
	expect(screen.getByText('bob')).toBeTruthy();
});

test('of a group the user is one, stays in it, and it grows no larger than allowed', () => {
	const { result, unmount } = renderHook(() => useSelection(3), { wrapper: Wrapper });
	const toggle = (name: string) => act(() => result.current.toggleUser({ _id: name, name }));
	const names = () => result.current.users.map(({ name }) => name);
	// alice is in already and toggling her does nothing; bob and carol fill the three places, and
	// emil meets the alert.
	for (const name of ['alice', 'bob', 'carol', 'emil']) toggle(name);
	expect(names()).toEqual(['alice', 'bob', 'carol']);
	expect(alert).toHaveBeenCalledWith('Oops!', 'Max number of users allowed is 3', expect.anything(), expect.anything());
	// Others can still be taken out of a full group, which frees their place.
	toggle('bob');
	expect(names()).toEqual(['alice', 'carol']);
	unmount();
	expect(store.getState().selectedUsers.users).toEqual([]);
});
