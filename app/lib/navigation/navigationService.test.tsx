/*
 * Opens screens in a phone's or a tablet's navigation, goes back in one way, and compares the
 * routes left open. The last test calls the service without a container.
 */
import { act } from '@testing-library/react';
import { NavigationService } from './navigationService';
import { go, shown, showPhone, showTablet } from './testNavigation';

/**
 * They work without their object, since they call one another through `NavigationService` and not
 * `this`.
 */
const { navigationRef, popTo, popToRoom, popToTop, resetTo } = NavigationService;
const room = { rid: 'A' };

it.each([
	['the room', () => popToRoom(false), 'RoomsListView, RoomView A'],
	['the first screen', () => popToTop(false), 'RoomsListView'],
	['the room, from a screen above it', () => resetTo(), 'RoomsListView, RoomView A'],
	['a screen by its name', () => resetTo('RoomsListView'), 'RoomsListView'],
	[
		'nowhere by the name of a screen that is not open',
		() => popTo('ProfileView'),
		'RoomsListView, RoomView A, DirectoryView'
	]
])('goes back to %s', async (_, goBack, left) => {
	showPhone();
	await go('RoomView', room);
	await go('DirectoryView');
	await act(async () => goBack());
	expect(shown()).toBe(left);
});

// The form's stack holds no `RoomView`, so `resetTo` goes back to the drawer. `popToTop` then also
// replaces the pane's routes with a room without params, hence the bare name.
it.each([
	['keeps the room', () => popToRoom(true), 'RoomView A'],
	['keeps the room when the form was to go back to it', () => resetTo(), 'RoomView A'],
	['clears the pane', () => popToTop(true), 'RoomView']
])('closes a form beside the rooms list and %s', async (_, goBack, left) => {
	showTablet();
	// Gives the focused pane its room without opening another screen.
	await act(async () => NavigationService.setParams(room));
	await go('ModalStackNavigator');
	await go('StatusView');
	await act(async () => goBack());
	expect(shown()).toBe(left);
});

it('does nothing before there is a screen', () => {
	expect(navigationRef.current).toBeNull();
	for (const goBack of [popToRoom, popToTop]) goBack(true);
	resetTo();
	// @ts-expect-error: only the app's screens have names
	NavigationService.navigate('NowhereView');
	// @ts-expect-error: the page of an external login needs its address
	NavigationService.navigate('AuthenticationWebView');
	expect(NavigationService.getCurrentRoute()).toBeUndefined();
});
