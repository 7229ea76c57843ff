/*
 * Draws one row of the sidebar with its separator, and hands a press to sidebarNavigate, which
 * also logs it and closes the drawer where needed.
 */
import * as List from '@/containers/List';
import type { MessageKey } from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { type SidebarRoute, sidebarNavigate } from './sidebarNavigate';

interface SidebarItemProps {
	title: MessageKey;
	icon: List.IconProps['name'];
	/** Where it leads. */
	route: SidebarRoute;
	/**
	 * Compared with the route by its exact name; without it no row is highlighted.
	 */
	currentScreen?: string;
	testID?: string;
}

export function SidebarItem({ title, icon, route, currentScreen, testID }: SidebarItemProps) {
	const { colors } = useTheme();
	return (
		<>
			<List.Item
				title={title}
				left={() => <List.Icon name={icon} />}
				onPress={() => sidebarNavigate(route)}
				backgroundColor={currentScreen === route ? colors.strokeLight : undefined}
				testID={testID}
			/>
			<List.Separator />
		</>
	);
}
