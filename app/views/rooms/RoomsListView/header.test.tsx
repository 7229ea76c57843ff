/*
 * Draws the buttons from useHeaderOptions within a real navigator and store, then changes the
 * store and reads which buttons can be used. The steps build on each other, so their order
 * matters: the user is set before the first render, and the permission given next still holds when
 * the password change is required.
 */
import { createDrawerNavigator } from '@react-navigation/drawer';
import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { formScreens } from '@/lib/navigation/screens';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { useHeaderOptions } from './header';

const Drawer = createDrawerNavigator();
const Empty = () => null;
/**
 * The navigator's own header is turned off, so this screen draws both sides itself. Being a
 * screen, it gives the hook a navigator around it.
 */
function Header() {
	const { headerLeft, headerRight } = useHeaderOptions();
	return (
		<>
			{headerLeft?.({ canGoBack: false })}
			{headerRight?.({ canGoBack: false })}
		</>
	);
}

test('the buttons follow what the user may do, and rest until a new password is chosen', async () => {
	initStore(createStore(rootReducer));
	formScreens.NewMessageStackNavigator.add('NewMessageView');
	store.dispatch(setUser({ id: 'me', username: 'alice', roles: ['user'] }));
	const app = (
		<Provider store={store}>
			<NavigationContainer>
				<Drawer.Navigator screenOptions={{ headerShown: false }} drawerContent={Empty}>
					<Drawer.Screen name='RoomsListView' component={Header} />
					<Drawer.Screen name='NewMessageStackNavigator' component={Empty} />
					<Drawer.Screen name='DirectoryView' component={Empty} />
				</Drawer.Navigator>
			</NavigationContainer>
		</Provider>
	);
	// The awaited act lets effects and settled promises finish before the buttons are read.
	await act(async () => void render(app));
	const usable = () =>
		screen
			.getAllByRole('button')
			.filter(button => !button.hasAttribute('disabled'))
			.map(button => button.getAttribute('aria-label'));
	expect(usable()).toEqual(['Menu', 'Search', 'Directory']);
	// The user has the role "user", so granting it this permission is enough to bring the second
	// button.
	act(() => void store.dispatch(setPermissions({ 'start-discussion': ['user'] })));
	expect(usable()).toEqual(['Menu', 'Create new channel, team, direct message or discussion', 'Search', 'Directory']);
	act(() => void store.dispatch(setUser({ requirePasswordChange: true })));
	// getAllByRole throws when it finds nothing, so an empty list means that buttons are still
	// there but disabled.
	expect(usable()).toEqual([]);
});
