import { events, logEvent } from '@/lib/log';
import { NavigationService } from '@/lib/navigation/navigationService';

export function sidebarNavigate(route: string): void {
	const name = route.replace('StackNavigator', '').replace('View', '').toUpperCase();
	// The table has no event for some of the routes.
	logEvent(events[`SIDEBAR_GO_${name}` as keyof typeof events]);
	NavigationService.navigate(route);
}
