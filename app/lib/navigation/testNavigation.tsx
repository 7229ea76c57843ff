/** The navigators of a signed-in person with empty screens, for tests of what moves between them. */
import { createDrawerNavigator } from '@react-navigation/drawer';
import { NavigationContainer, type NavigationState } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import type { ComponentType, ReactNode } from 'react';
import { NavigationService } from './navigationService';
import type { ParamsOf, RouteName } from './screens';

/**
 * Made once for the module, so both layouts share these navigators and differ only in the chats
 * stack and the first form put into them.
 */
const Outer = createNativeStackNavigator();
const Drawer = createDrawerNavigator();
const Chats = createNativeStackNavigator();
const Form = createNativeStackNavigator();
const Empty = () => null;
const plain = { headerShown: false };

const PhoneChats = () => (
	<Chats.Navigator screenOptions={plain}>
		<Chats.Screen name='RoomsListView' component={Empty} />
		<Chats.Screen name='RoomView' component={Empty} />
		<Chats.Screen name='DirectoryView' component={Empty} />
	</Chats.Navigator>
);
/**
 * Here the rooms list and the directory are no routes of the chats stack, and the room is its
 * first screen instead of lying on the list.
 */
const TabletChats = () => (
	<Chats.Navigator screenOptions={plain}>
		<Chats.Screen name='RoomView' component={Empty} />
	</Chats.Navigator>
);
/**
 * Called once per layout, outside any drawing: a component made while drawing would be a new type
 * each time, and React would mount the navigators below it anew and lose their state.
 */
const drawerOf = (ChatsStack: () => ReactNode) => () => (
	<Drawer.Navigator screenOptions={plain} drawerContent={() => null}>
		<Drawer.Screen name='ChatsStackNavigator' component={ChatsStack} />
		<Drawer.Screen name='ProfileStackNavigator' component={Empty} />
	</Drawer.Navigator>
);
const PhoneDrawer = drawerOf(PhoneChats);
const TabletDrawer = drawerOf(TabletChats);
const formStackOf = (FirstForm: ComponentType) => () => (
	<Form.Navigator screenOptions={plain}>
		<Form.Screen name='NewMessageView' component={FirstForm} />
		<Form.Screen name='StatusView' component={Empty} />
	</Form.Navigator>
);

export const showPhone = () => show(PhoneDrawer);
export const showTablet = (FirstForm?: ComponentType) => show(TabletDrawer, FirstForm);

/**
 * The form stack is made before `render` for the same reason. The container fills `navigationRef`,
 * which `go` and `shown` work on, so one of the `show` functions has to run before them. The
 * drawer is in front at first, as the first screen of the outer stack.
 */
function show(DrawerScreen: () => ReactNode, FirstForm: ComponentType = Empty): void {
	const FormStack = formStackOf(FirstForm);
	render(
		<NavigationContainer ref={NavigationService.navigationRef}>
			<Outer.Navigator screenOptions={plain}>
				<Outer.Screen name='DrawerNavigator' component={DrawerScreen} />
				<Outer.Screen name='ModalStackNavigator' component={FormStack} />
			</Outer.Navigator>
		</NavigationContainer>
	);
}

/**
 * Await it: only then has `act` applied the new state and run the effects, so that `shown` reads
 * where the navigation led.
 */
export const go = <Name extends RouteName>(name: Name, ...params: ParamsOf<Name>) =>
	act(async () => NavigationService.navigate(name, ...params));

/** The routes of the navigator in front, with the room that each shows and where that is to jump. */
export function shown(state = NavigationService.navigationRef.current?.getRootState() as NavigationState): string {
	const route = state.routes[state.index];
	// A route has a state of its own only once a navigator was drawn in it.
	// `ProfileStackNavigator` is an empty screen here, so after going there the result is the
	// drawer's own routes, 'ChatsStackNavigator, ProfileStackNavigator'.
	if (route?.state) return shown(route.state as NavigationState);
	return state.routes
		.map(({ name, params }) => {
			const { rid, jumpToMessageId } = (params ?? {}) as { rid?: string; jumpToMessageId?: string };
			// A rooms list below a room 'r1' that jumps to 'm1' reads 'RoomsListView, RoomView r1
			// m1'; what a route lacks leaves no space behind.
			return [name, rid, jumpToMessageId].filter(Boolean).join(' ');
		})
		.join(', ');
}
