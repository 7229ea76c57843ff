/*
 * Runs the whole navigation container against a real reducer and checks what the rest of the app
 * sees of it. A test picks a root state through the function that show() returns, and the
 * container swaps its tree to match. What is on the screen is then read from the shared navigation
 * refs, which the container keeps up to date.
 */
import { CommonActions, DrawerActions } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { NavigationService, waitForNavigationReady, waitForScreen } from '@/lib/navigation/navigationService';
import { recordScreenView } from '@/platform/analytics';
import { appStart } from '@/store/actions/app';
import { RootEnum } from '@/store/enums';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { AppContainer } from './AppContainer';

jest.mock('@/platform/analytics');
// On a tablet the width decides which tree a signed-in user gets: 701 gives MasterDetailStack, 700
// gives InsideStack.
jest.mock('@/platform/device', () => ({ ...jest.requireActual('@/platform/device'), isTablet: true }));

const frame = { x: 0, y: 0, width: 1180, height: 820 };
const { navigationRef, routeNameRef } = NavigationService;

beforeEach(() => {
	jest.mocked(recordScreenView).mockClear();
	// The navigation library advises against two routes called "OutsideStack", one inside the other.
	jest.spyOn(console, 'warn').mockImplementation();
});

function show() {
	const store = legacy_createStore(rootReducer);
	initStore(store);
	render(
		<Provider store={store}>
			<SafeAreaProvider initialMetrics={{ frame, insets: { top: 24, left: 0, right: 0, bottom: 0 } }}>
				<AppContainer />
			</SafeAreaProvider>
		</Provider>
	);
	// Until this is called for the first time there is no root, and the container draws nothing.
	return (root: RootEnum, text?: string) => act(() => store.dispatch(appStart({ root, text })));
}

function resizeTo(width: number) {
	// Setting the width fires no event by itself, so the listeners are told by hand.
	window.innerWidth = width;
	act(() => window.dispatchEvent(new Event('resize')));
}

/**
 * Names only the routes at the top, so a list of one proves that no other tree is mounted beside
 * it.
 */
const tree = () => navigationRef.current?.getRootState()?.routes.map(route => route.name);

test('each root state shows its own tree alone', () => {
	const start = show();
	resizeTo(701);
	for (const [root, name] of [
		[RootEnum.ROOT_LOADING, 'AuthLoading'],
		[RootEnum.ROOT_OUTSIDE, 'OutsideStack'],
		[RootEnum.ROOT_INSIDE, 'MasterDetailStack'],
		[RootEnum.ROOT_SET_USERNAME, 'SetUsernameStack'],
		[RootEnum.ROOT_SHARE_EXTENSION, 'ShareExtensionStack'],
		[RootEnum.ROOT_LOADING_SHARE_EXTENSION, 'AuthLoading']
	] as const) {
		start(root);
		expect(tree()).toEqual([name]);
	}

	start(RootEnum.ROOT_INSIDE);
	resizeTo(700);
	expect(tree()).toEqual(['InsideStack']);
});

test('the loading screen says what the app is doing', () => {
	const start = show();
	start(RootEnum.ROOT_LOADING, 'Logging out');
	screen.getByText(/^Logging out\s+Please wait\.$/);
	// A start without a text has to clear the one before it, or the old message would stay.
	start(RootEnum.ROOT_LOADING);
	expect(screen.queryByText(/wait/)).toBeNull();
});

test('navigation is ready from the first root on, and every new screen is counted', async () => {
	const start = show();
	let isReady = false;
	const ready = Promise.all([waitForNavigationReady(), waitForNavigationReady()]).then(() => {
		isReady = true;
	});
	// Without a container this leads nowhere and isn't made up for later: the first screen counted
	// below is NewServerView.
	NavigationService.navigate('LoginView');
	await Promise.resolve();
	expect(isReady).toBe(false);

	start(RootEnum.ROOT_OUTSIDE);
	await ready;
	act(() => NavigationService.navigate('LoginView'));
	// New params change the navigation state but not the name of the screen, so LoginView is
	// counted once.
	act(() => NavigationService.navigate('LoginView', { title: 'Example' }));
	expect(routeNameRef.current).toBe('LoginView');
	act(() => NavigationService.back());
	// Leaving the tree and coming back counts NewServerView again, although its name is the same
	// as before: a change of root is reported whatever the name.
	start(RootEnum.ROOT_LOADING);
	start(RootEnum.ROOT_OUTSIDE);
	expect(jest.mocked(recordScreenView).mock.calls.flat()).toEqual([
		'NewServerView',
		'LoginView',
		'NewServerView',
		'AuthLoading',
		'NewServerView'
	]);
});

test('whoever accepts a call while the app loads waits for its screens', async () => {
	const start = show();
	start(RootEnum.ROOT_LOADING);
	// The wait begins while only the loading screen is there. Awaiting it before the root changes
	// would block the test, since the call's screen comes with the inside tree.
	const open = waitForScreen('JitsiMeetView').then(() =>
		act(() => NavigationService.navigate('JitsiMeetView', { url: 'https://meet.example' }))
	);
	start(RootEnum.ROOT_INSIDE);
	await open;
	expect(routeNameRef.current).toBe('JitsiMeetView');
});

test('the Escape key closes the drawer and leaves the screen below alone', async () => {
	const start = show();
	resizeTo(390);
	start(RootEnum.ROOT_INSIDE);
	// The settings lie over the rooms list, so an Escape that got past the drawer would show up as
	// RoomsListView.
	act(() => navigationRef.current?.dispatch(CommonActions.navigate('SettingsStackNavigator')));
	expect(routeNameRef.current).toBe('SettingsView');
	act(() => navigationRef.current?.dispatch(DrawerActions.openDrawer()));
	const press = (type: string) =>
		act(async () => void document.body.dispatchEvent(new KeyboardEvent(type, { key: 'Escape', bubbles: true })));
	await press('keydown');
	await press('keyup');
	expect(routeNameRef.current).toBe('SettingsView');
	// Gives the closing of the drawer a turn of the event loop, so that the second Escape finds it
	// closed and goes back from the settings.
	await act(() => new Promise(resolve => setTimeout(resolve)));
	await press('keydown');
	await press('keyup');
	expect(routeNameRef.current).toBe('RoomsListView');
});
