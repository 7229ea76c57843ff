import { CommonActions } from '@react-navigation/native';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import { formScreens, type ParamsOf, type ScreenName } from '@/lib/navigation/screens';
import { useMasterDetail } from './masterDetail';

/**
 * Opens a screen, which beside the open room is a sheet. On a phone it is a route of its own, or in `stack` where the
 * user isn't in that stack already. Nothing when the app has no such screen, so that no button leads nowhere.
 */
export function useOpenScreen<Name extends ScreenName>(
	screen: Name,
	stack?: keyof typeof formScreens
): ((...params: ParamsOf<Name>) => void) | undefined {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const holder = isMasterDetail ? 'ModalStackNavigator' : stack;
	const isThere = holder ? formScreens[holder].has(screen) : getReachableRoutes(navigation).has(screen);
	if (!isThere) return undefined;
	return (...[params]) =>
		navigation.dispatch(
			holder ? CommonActions.navigate(holder, { screen, params }) : CommonActions.navigate(screen, params)
		);
}
