import type { NavigationProp, ParamListBase } from '@react-navigation/native';

type Navigation = Pick<NavigationProp<ParamListBase>, 'getState' | 'getParent'>;

/** A screen can navigate by name to the routes of its own navigator and of those around it. */
export function getReachableRoutes(navigation: Navigation): ReadonlySet<string> {
	const names = new Set(navigation.getState().routeNames);
	for (let outer = navigation.getParent(); outer; outer = outer.getParent()) {
		for (const name of outer.getState().routeNames) names.add(name);
	}
	return names;
}
