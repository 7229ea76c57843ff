import { DrawerActions } from '@react-navigation/native';
import { events, logEvent } from '@/lib/log';
import { NavigationService } from '@/lib/navigation/navigationService';
import type { StackName } from '@/lib/navigation/screens';

/** Where the sidebar leads: the stacks of the drawer, and two screens that stand by themselves. */
export type SidebarRoute = StackName | 'StatusView' | 'AdminPanelView';

export function sidebarNavigate(route: SidebarRoute): void {
	const name = route.replace('StackNavigator', '').replace('View', '').toUpperCase();
	// The table has no event for some of the routes.
	logEvent(events[`SIDEBAR_GO_${name}` as keyof typeof events]);
	NavigationService.navigate(route);
	// By itself the drawer closes only when another of its stacks comes to the front.
	if (route.endsWith('StackNavigator')) NavigationService.dispatch(DrawerActions.closeDrawer());
}
