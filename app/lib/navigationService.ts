/**
 * Navigation for everything that is no screen: flows, notification handlers, services. It works on the one
 * navigation container, which exists from the first root state on; before that a call does nothing, and who
 * must not lose a navigation awaits `waitForNavigationReady`.
 */
import type { NavigationContainerRef, NavigationState, ParamListBase, PartialState } from '@react-navigation/native';
import { emitter } from './emitter';

type AnyNavigationState = NavigationState | PartialState<NavigationState>;
type Route = AnyNavigationState['routes'][number];

const navigationRef: { current: NavigationContainerRef<ParamListBase> | null } = { current: null };

/** The name of the screen last shown, as the root navigator keeps it. */
const routeNameRef: { current: string | undefined } = { current: undefined };

export const NavigationService = {
	navigationRef,
	routeNameRef,

	navigate(name: string, params?: object): void {
		navigationRef.current?.navigate(name, params);
	},

	back(): void {
		navigationRef.current?.goBack();
	}
};

export function waitForNavigationReady(): Promise<void> {
	if (navigationRef.current?.isReady()) return Promise.resolve();
	return new Promise(resolve => {
		const ready = () => {
			emitter.off('navigationReady', ready);
			resolve();
		};
		emitter.on('navigationReady', ready);
	});
}

/** The focused route of the innermost navigator. */
export function getActiveRoute(state: AnyNavigationState | undefined): Route | undefined {
	const route = state?.routes[state.index ?? state.routes.length - 1];
	return route?.state ? getActiveRoute(route.state) : route;
}

export function getActiveRouteName(state: AnyNavigationState | undefined): string | undefined {
	return getActiveRoute(state)?.name;
}
