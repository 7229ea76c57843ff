/*
 * Adds the row that leads to the administration pages, for a user who has been granted at least
 * one of the listed permissions.
 */
import { memo } from 'react';
import { useMasterDetail } from '@/helpers/masterDetail';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SidebarItem } from './SidebarItem';

const permissions = [
	'view-statistics',
	'view-room-administration',
	'view-user-administration',
	'view-privileged-setting'
] as const;

export const Admin = memo(
	({ currentScreen, routeNames }: { currentScreen?: string; routeNames: ReadonlySet<string> }) => {
		const isAdmin = usePermissions(permissions).includes(true);
		// The two layouts register the panel under different names, and a name missing from
		// routeNames hides the row.
		const route = useMasterDetail() ? 'AdminPanelView' : 'AdminPanelStackNavigator';
		if (!isAdmin || !routeNames.has(route)) return null;
		return <SidebarItem title='Admin_Panel' icon='settings' route={route} currentScreen={currentScreen} />;
	}
);
Admin.displayName = 'Admin';
