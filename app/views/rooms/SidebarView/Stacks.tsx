import { Fragment, memo } from 'react';
import { SidebarItem } from './SidebarItem';
import { VoiceCall } from './VoiceCall';

interface StacksProps {
	currentScreen?: string;
	/** The routes to which the app can go from here. */
	routeNames: ReadonlySet<string>;
}

const items = [
	{ title: 'Chats', icon: 'message', route: 'ChatsStackNavigator', testID: 'sidebar-chats' },
	{ title: 'Profile', icon: 'user', route: 'ProfileStackNavigator', testID: 'sidebar-profile' },
	{
		title: 'Accessibility_and_Appearance',
		icon: 'accessibility',
		route: 'AccessibilityStackNavigator',
		testID: 'sidebar-accessibility'
	},
	{ title: 'Settings', icon: 'administration', route: 'SettingsStackNavigator', testID: 'sidebar-settings' }
] as const;

/** An item for each part of the app that the drawer holds. Beside the rooms list there is no drawer, and none of them. */
export const Stacks = memo(({ currentScreen, routeNames }: StacksProps) =>
	items
		.filter(({ route }) => routeNames.has(route))
		.map(item => (
			<Fragment key={item.route}>
				<SidebarItem {...item} currentScreen={currentScreen} />
				{item.route === 'ChatsStackNavigator' && <VoiceCall />}
			</Fragment>
		))
);
Stacks.displayName = 'Stacks';
