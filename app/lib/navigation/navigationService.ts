/**
 * Navigation for everything that is no screen: flows, notification handlers, services. It works on the one
 * navigation container, which exists from the first root state on. Before that a call does nothing. Await
 * `waitForNavigationReady` where a navigation must not be lost.
 */
import {
	CommonActions,
	type NavigationAction,
	type NavigationContainerRef,
	type NavigationState,
	type ParamListBase,
	type PartialState,
	type RouteProp,
	StackActions,
	useNavigation,
	useRoute
} from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { emitter } from '../signals/emitter';
import type { AppParams, ParamsOf, RouteName, ScreenName } from './screens';

type AnyNavigationState = NavigationState | PartialState<NavigationState>;
type Route = AnyNavigationState['routes'][number];
type Stack = NavigationState;

/** The drawer screen of both signed-in trees; forms and other modal screens are stacked above it. */
const DRAWER = 'DrawerNavigator';
const CALLS = ['CallView', 'JitsiMeetView'];
export const ROOMS_LIST = 'RoomsListView';
export const ROOM = 'RoomView';

const navigationRef: { current: NavigationContainerRef<ParamListBase> | null } = { current: null };

/** The name of the screen last shown, as the root navigator keeps it. */
const routeNameRef: { current: string | undefined } = { current: undefined };

export const NavigationService = {
	navigationRef,
	routeNameRef,

	navigate<Name extends RouteName>(name: Name, ...[params]: ParamsOf<Name>): void {
		navigationRef.current?.dispatch(CommonActions.navigate(name, params));
	},

	push<Name extends RouteName>(name: Name, ...[params]: ParamsOf<Name>): void {
		navigationRef.current?.dispatch(StackActions.push(name, params));
	},

	back(): void {
		navigationRef.current?.goBack();
	},

	replace<Name extends RouteName>(name: Name, ...[params]: ParamsOf<Name>): void {
		navigationRef.current?.dispatch(StackActions.replace(name, params));
	},

	/** Back to the nearest route of that name, in the focused stack or in one around it. */
	popTo(name: RouteName): void {
		const stack = focusedStacks().find(holds(name));
		if (stack) resetStack(stack, upTo(stack.routes, stack.routes.findLastIndex(isNamed(name))));
	},

	/** Leaves whatever lies above the rooms, but no call. */
	closeForms(): void {
		const stack = focusedStacks().find(holds(DRAWER));
		if (!stack) return;
		const [rooms, ...above] = stack.routes.slice(stack.routes.findIndex(isNamed(DRAWER)));
		if (rooms) resetStack(stack, [rooms, ...above.filter(({ name }) => CALLS.includes(name))]);
	},

	popToTop(isMasterDetail: boolean): void {
		if (!isMasterDetail) {
			const [stack] = focusedStacks();
			if (stack) resetStack(stack, upTo(stack.routes, 0));
			return;
		}
		NavigationService.popTo(DRAWER);
		const [stack] = focusedStacks();
		if (stack) resetStack(stack, [{ name: ROOM }]);
	},

	popToRoom(isMasterDetail: boolean): void {
		NavigationService.popTo(isMasterDetail ? DRAWER : ROOM);
	},

	dispatch(action: NavigationAction | ((state: Readonly<NavigationState>) => NavigationAction)): void {
		navigationRef.current?.dispatch(action);
	},

	/** Back to the first route of that name. A form beside the open room has none below it, so it closes. */
	resetTo(name: ScreenName = ROOM): void {
		const [stack] = focusedStacks();
		if (!stack) return;
		if (holds(name)(stack)) resetStack(stack, upTo(stack.routes, stack.routes.findIndex(isNamed(name))));
		else NavigationService.popTo(DRAWER);
	},

	getCurrentRoute(): Route | undefined {
		return getActiveRoute(navigationRef.current?.getRootState());
	},

	setParams(params: object): void {
		navigationRef.current?.dispatch(CommonActions.setParams(params));
	}
};

/** Whether another screen lies above that of the room or thread, so that nobody sees what comes in there. */
export function isRoomCovered(rid: string, tmid?: string): boolean {
	const front = NavigationService.getCurrentRoute();
	const shown = front?.params as { rid?: string; tmid?: string } | undefined;
	return !!front && !(front.name === ROOM && shown?.rid === rid && shown.tmid === tmid);
}

/** A screen, for whoever leads the user on after a wait: only it may do so, and only while it has the focus. */
export interface AskingScreen {
	isFocused(): boolean;
}

/** For what the user has to see wherever they have gone meanwhile. */
export const ANYWHERE: AskingScreen = { isFocused: () => true };

/**
 * The screen in front. Screens ask their own navigation object `isFocused()` after a wait; all other code takes this before
 * it waits, and asks the same.
 */
export function screenInFront(): AskingScreen {
	const key = NavigationService.getCurrentRoute()?.key;
	return { isFocused: () => NavigationService.getCurrentRoute()?.key === key };
}

/** For what begins outside the app, such as a link, which may have started it: where a start ends counts as well. */
export function screenInFrontOrFirst(): AskingScreen {
	const screen = screenInFront();
	const isFirst = () => {
		const { name, params } = NavigationService.getCurrentRoute() ?? {};
		// The pane beside the rooms list is empty then.
		return (
			name === ROOMS_LIST ||
			name === 'NewServerView' ||
			(name === ROOM && !(params as { rid?: string } | undefined)?.rid)
		);
	};
	return { isFocused: () => screen.isFocused() || isFirst() };
}

/** Calls back once, when another screen has come to the front. The returned function makes this forgotten. */
export function onScreenLeft(then: () => void): () => void {
	const screen = screenInFront();
	const stop = navigationRef.current?.addListener('state', () => {
		if (screen.isFocused()) return;
		stop?.();
		then();
	});
	return () => stop?.();
}

export function waitForNavigationReady(): Promise<void> {
	if (navigationRef.current?.isReady()) return Promise.resolve();
	return new Promise(resolve => emitter.once('navigationReady', resolve));
}

/**
 * Whoever has just come into a workspace sees its rooms a moment later than the store tells, and a room opened before that
 * would be lost.
 */
export async function waitForRooms(): Promise<void> {
	await waitForNavigationReady();
	await waitForScreen(DRAWER);
}

/** Waits while the app loads: until it has screens, one opened by its name would be lost. */
export function waitForScreen(name: RouteName): Promise<void> {
	const isThere = () => focusedStacks().some(({ routeNames }) => routeNames.includes(name));
	const { current: container } = navigationRef;
	if (!container || isThere()) return Promise.resolve();
	return new Promise(resolve => {
		const stop = container.addListener('state', () => {
			if (!isThere()) return;
			stop();
			resolve();
		});
	});
}

/** The focused route of the innermost navigator. */
function getActiveRoute(state: AnyNavigationState | undefined): Route | undefined {
	const route = state?.routes[state.index ?? state.routes.length - 1];
	return route?.state ? getActiveRoute(route.state) : route;
}

export function getActiveRouteName(state: AnyNavigationState | undefined): string | undefined {
	return getActiveRoute(state)?.name;
}

/** The navigation object of the screen that asks. */
export const useAppNavigation = () => useNavigation<NativeStackNavigationProp<AppParams>>();

export const useAppRoute = <Name extends ScreenName>() => useRoute<RouteProp<AppParams, Name>>();

export const getFocusedStack = (): Stack | undefined => focusedStacks()[0];

/** Gives a stack other routes; the last one is focused. Routes that it holds already keep their screens. */
export function resetStack(stack: Stack, routes: readonly Route[]): void {
	// A route without a key gets one on the way.
	const state = { ...stack, index: routes.length - 1, routes: routes as Stack['routes'] };
	navigationRef.current?.dispatch({ ...CommonActions.reset(state), target: stack.key });
}

/** The stacks around the focused screen, the innermost first. */
function focusedStacks(): Stack[] {
	const stacks: Stack[] = [];
	let state: AnyNavigationState | undefined = navigationRef.current?.getRootState();
	while (state) {
		if (state.type === 'stack' && state.stale === false) stacks.unshift(state);
		state = state.routes[state.index ?? state.routes.length - 1]?.state;
	}
	return stacks;
}

const isNamed =
	(name: string) =>
	(route: Route): boolean =>
		route.name === name;

const holds =
	(name: string) =>
	(stack: Stack): boolean =>
		stack.routes.some(isNamed(name));

const upTo = (routes: readonly Route[], index: number): Route[] => routes.slice(0, index + 1);
