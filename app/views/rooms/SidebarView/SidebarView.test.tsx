/*
 * Runs the sidebar inside a real drawer navigator, with the real reducer behind it. Each test
 * calls show() with the routes that should exist, then changes the store or clicks rows and looks
 * at the buttons, the current route and the store. Only the alert and the analytics are mocked, so
 * navigation and state changes really happen.
 */
import { createDrawerNavigator } from '@react-navigation/drawer';
import { DrawerActions, NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { NavigationService } from '@/lib/navigation/navigationService';
import { recordEvent } from '@/platform/analytics';
import { alert } from '@/platform/window/alert';
import { setNotificationPresenceCap } from '@/store/actions/app';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { selectServerSuccess } from '@/store/actions/server';
import { addSettings, updateSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { SidebarView } from '.';

// Jest lifts these calls above the imports, so the sidebar gets the mocked modules too.
jest.mock('@/platform/window/alert');
jest.mock('@/platform/analytics');

const Drawer = createDrawerNavigator();
/**
 * The screens render nothing, which leaves the sidebar's own buttons as the only ones on the page.
 */
const Empty = () => null;

/**
 * The store is filled before rendering, so the first render already has a user and settings. The
 * container takes the ref of NavigationService, because sidebarNavigate goes through that service
 * and not through the navigation prop.
 */
function show(routes: readonly string[]): void {
	initStore(createStore(rootReducer));
	store.dispatch(selectServerSuccess({ server: 'https://chat.example', version: '7.0.0', name: null }));
	store.dispatch(setUser({ id: 'me', username: 'alice', name: 'Alice Doe', status: 'away', roles: ['user'] }));
	store.dispatch(addSettings({ Site_Name: 'Ours', Accounts_AllowUserStatusMessageChange: true }));
	render(
		<Provider store={store}>
			<NavigationContainer ref={NavigationService.navigationRef}>
				<Drawer.Navigator
					screenOptions={{ headerShown: false }}
					drawerContent={({ navigation, state }) => (
						<SidebarView navigation={navigation} currentScreen={state.routes[state.index]?.name} />
					)}
				>
					{routes.map(name => (
						<Drawer.Screen key={name} name={name} component={Empty} />
					))}
				</Drawer.Navigator>
			</NavigationContainer>
		</Provider>
	);
}
/**
 * Lists the buttons in page order, by label or else by text. The header has no label of its own,
 * so its two lines run together as "aliceOurs".
 */
const items = () => screen.getAllByRole('button').map(item => item.getAttribute('aria-label') ?? item.textContent);

it('leads to every part of the app that there is, and to the administration whoever may see it', async () => {
	show(['ChatsStackNavigator', 'ProfileStackNavigator', 'AdminPanelStackNavigator', 'StatusView']);
	// Accessibility and Settings are missing because their routes weren't given. The
	// administration has its route but no permission yet.
	expect(items()).toEqual(['aliceOurs', 'Edit status', 'Chats', 'Profile']);
	screen.getByLabelText('Connected to https://chat.example');
	// One permission out of the four is enough, here through the role "user".
	act(() => void store.dispatch(setPermissions({ 'view-statistics': ['user'] })));
	expect(items()).toContain('Admin panel');

	const background = (name: string) => screen.getByRole('button', { name }).style.backgroundColor;
	// Taken before the click, so that the check below can expect the two colours to have changed
	// places without naming either.
	const [chats, profile] = [background('Chats'), background('Profile')];
	await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Profile' })));
	expect(NavigationService.getCurrentRoute()?.name).toBe('ProfileStackNavigator');
	expect(recordEvent).toHaveBeenCalledWith('sidebar_go_profile', undefined);
	expect([background('Profile'), background('Chats')]).toEqual([chats, profile]);

	// The drawer's router keeps an entry of type "drawer" in its history while the drawer is open.
	// Object() lets entries of other kinds be asked for a type as well.
	const isOpen = () =>
		NavigationService.navigationRef.current?.getRootState()?.history?.some(entry => Object(entry).type === 'drawer');
	act(() => NavigationService.dispatch(DrawerActions.openDrawer()));
	expect(isOpen()).toBe(true);
	// Profile is in front already, so navigating there changes nothing and the drawer closes only
	// through the explicit action in sidebarNavigate.
	await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Profile' })));
	expect(isOpen()).toBe(false);
});

it('shows the status as the user wrote it, and says why nobody sees it', async () => {
	show(['ChatsStackNavigator', 'StatusView']);
	act(() => void store.dispatch(setUser({ statusText: 'Profile' })));
	screen.getByTestId('sidebar-custom-status-away');
	// There is no profile stack among these routes, so a button of this name can only be the
	// status row.
	screen.getByRole('button', { name: 'Profile' });

	act(() => {
		store.dispatch(updateSettings('Presence_broadcast_disabled', true));
		store.dispatch(setNotificationPresenceCap(true));
	});
	await act(async () => fireEvent.click(screen.getByTestId('sidebar-custom-status-disabled')));
	expect(alert).toHaveBeenCalledWith('User status temporarily disabled', expect.any(String), expect.any(Array), {
		cancelable: false
	});
	expect(store.getState().app.notificationPresenceCap).toBe(false);
	// StatusView exists here, yet the press must stay with the alert.
	expect(NavigationService.getCurrentRoute()?.name).toBe('ChatsStackNavigator');
});
