/*
 * Opens rooms through the app's navigation and compares the screens that are then open, first on a
 * phone, where they lie above each other, then on a tablet, where the room has a pane beside the
 * list. `navigateToRoom` is tested with made-up room ids, `goRoom` with people and rooms that have
 * to be looked up or created. All tests share one workspace and one signed-in user, so what a test
 * changes there is still changed in the next.
 */
import { getDrawerStatusFromState } from '@react-navigation/drawer';
import { DrawerActions, type DrawerNavigationState, type ParamListBase } from '@react-navigation/native';
import { act } from '@testing-library/react';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { NavigationService } from '@/lib/navigation/navigationService';
import { go, shown, showPhone, showTablet } from '@/lib/navigation/testNavigation';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { alert } from '@/platform/window/alert';
import { endSession, signIn, startSession } from '@/server/testSession';
import { setUser } from '@/store/actions/login';
import { setSupportedVersions } from '@/store/actions/supportedVersions';
import { store } from '@/store/holder';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { goRoom, navigateToRoom } from './goRoom';

jest.mock('@/platform/window/alert');

/**
 * The item is passed as it is, so the room needn't exist. An undefined `rid` stands for no room at
 * all.
 */
const open = (rid: string | undefined, more: object = {}) =>
	act(async () => navigateToRoom({ item: { rid, t: 'c', name: rid }, ...more }));

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession({ rooms: [{ name: 'general', members: ['alice', 'bob'] }] });
	await signIn('alice');
});
afterAll(() => endSession(workspace));

describe('on a phone', () => {
	beforeEach(showPhone);

	it('leaves the rooms list and the room, whatever was open', async () => {
		await open('A');
		await go('DirectoryView');
		await open('B');
		expect(shown()).toBe('RoomsListView, RoomView B');

		await go('ProfileStackNavigator');
		await go('ModalStackNavigator');
		await open('C');
		expect(shown()).toBe('RoomsListView, RoomView C');
	});

	it('closes the menu that lies above the rooms list', async () => {
		const isMenuOpen = () => {
			// The drawer is the outermost navigator, so its state hangs on the first route of the
			// root.
			const [drawer] = NavigationService.navigationRef.current?.getRootState()?.routes ?? [];
			return getDrawerStatusFromState(drawer?.state as DrawerNavigationState<ParamListBase>) === 'open';
		};
		await act(async () => NavigationService.dispatch(DrawerActions.openDrawer()));
		expect(isMenuOpen()).toBe(true);
		await open('A');
		expect(isMenuOpen()).toBe(false);
	});

	it('leads nobody past a password that has to be changed, nor into a workspace that the app is too old for', async () => {
		// Each pair holds the action that bars the way and the one that clears it again, without
		// which the later tests couldn't open a room.
		for (const [close, reopen] of [
			[setUser({ requirePasswordChange: true }), setUser({ requirePasswordChange: false })],
			[setSupportedVersions({ status: 'expired' }), setSupportedVersions({ status: 'supported' })]
		] as const) {
			store.dispatch(close);
			await open('A');
			expect(shown()).toBe('RoomsListView');
			store.dispatch(reopen);
		}
	});

	it('only tells the room in front where to jump', async () => {
		await open('A');
		const { key } = NavigationService.getCurrentRoute() ?? {};
		await open('A', { jumpToMessageId: 'm1' });
		expect(shown()).toBe('RoomsListView, RoomView A m1');
		// The same key means that the open screen got new parameters. A second screen for the same
		// room would have another key.
		expect(NavigationService.getCurrentRoute()?.key).toBe(key);
	});

	it('gets from a thread to its room, and jumps within the thread', async () => {
		await open('A');
		const { key } = NavigationService.getCurrentRoute() ?? {};
		// The thread's screen has the room's `rid` as well, and only `tmid` tells the two apart.
		await act(async () => NavigationService.push('RoomView', { rid: 'A', tmid: 'head', t: 'thread' }));
		// The thread to jump to is the one in front, so the jump has to stay on this screen.
		await open('A', { jumpToMessageId: 'reply', jumpToThreadId: 'head' });
		// It would open the thread once more, above itself.
		const params = { t: 'thread', jumpToMessageId: 'reply', jumpToThreadId: undefined };
		expect(NavigationService.getCurrentRoute()?.params).toMatchObject(params);
		await go('ModalStackNavigator');
		// Without a jump the room itself is meant, so both the form and the thread above it have
		// to go.
		await open('A');
		expect(shown()).toBe('RoomsListView, RoomView A');
		// What has been begun there is still there.
		expect(NavigationService.getCurrentRoute()?.key).toBe(key);
	});

	it('shows nobody a preview of a room that they have lost', async () => {
		await act(() => goRoom({ item: { rid: 'closed', t: 'l' }, isMine: true }));
		expect(alert).toHaveBeenCalledWith('Room not found', expect.anything(), expect.anything(), expect.anything());
		expect(shown()).toBe('RoomsListView');
	});

	it('creates the conversation with a person just found', async () => {
		// For a person just found, `rid` is only the username. The real id comes with the
		// conversation and is read from the route below.
		const item = { rid: 'bob', username: 'bob', name: 'bob', t: 'd', search: true };
		await act(() => goRoom({ item }));
		const { rid } = (NavigationService.getCurrentRoute()?.params ?? {}) as { rid: string };
		expect(await getSubscriptionByRoomId(rid, activeDatabase())).toMatchObject({
			t: 'd',
			name: 'bob',
			usernames: ['alice', 'bob']
		});

		// The answer is held back until the user has opened another room. When it comes, it must
		// not take them away from there.
		const release = workspace.traffic.holdNextAnswer('im.create');
		const opening = goRoom({ item });
		await open('A');
		release();
		await act(() => opening);
		expect(shown()).toBe('RoomsListView, RoomView A');

		workspace.traffic.refuseNext('im.create', new Refusal('error-not-allowed', 'Not today'));
		// There is no conversation with carol yet, so the request goes out and meets the refusal.
		// Its own reason is shown.
		await act(() => goRoom({ item: { ...item, username: 'carol' } }));
		expect(alert).toHaveBeenCalledWith('Oops!', 'Not today', expect.anything(), expect.anything());

		const messages: string[] = [];
		const listener = EventEmitter.addEventListener(LISTENER, ({ message }) => messages.push(message));
		// A missing permission is told in a toast in the app's words, and not in an alert like the
		// refusal above.
		workspace.records.permissions.change('create-d', []);
		await act(() => goRoom({ item: { ...item, username: 'carol' } }));
		EventEmitter.removeListener(LISTENER, listener);
		expect(messages).toEqual(['Create direct messages is not allowed']);
		// Neither failure has moved the user from the room that was open.
		expect(shown()).toBe('RoomsListView, RoomView A');
	});
});

it('beside the rooms list it closes the form and fills or clears the pane', async () => {
	showTablet();
	await open('A');
	await go('ModalStackNavigator');
	await open('B');
	expect(shown()).toBe('RoomView B');
	// On a tablet the pane stays when no room is chosen, as a `RoomView` without a room.
	await open(undefined);
	expect(shown()).toBe('RoomView');
});
