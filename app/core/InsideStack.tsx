/*
 * Builds the phone layout from two nested navigators: an outer stack whose first screen is the
 * drawer, and inside the drawer a separate stack for each area that is registered. The `screens`
 * table decides which of the optional stacks exist, while `stacks` supplies the routes of each
 * place. Loading the module also enters the names of the form screens in `formScreens`, before
 * anything here is drawn.
 */
import { createDrawerNavigator } from '@react-navigation/drawer';
import { StyleSheet, View } from 'react-native';
import i18n from '@/i18n';
import { formScreens } from '@/lib/navigation/screens';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { themes } from '@/theme/colors';
import { NARROW_WINDOW } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { defaultHeader, themedHeader } from './navigationStyle';
import { SidebarDrawer } from './SidebarDrawer';
import { screens } from './screens';
import { Guarded, routesIn, ScreenStack, Stack, screensIn } from './stacks';

/**
 * Created once, at module level. A navigator made during a render would be a new component type
 * each time, and React would remount everything below it and lose its navigation state.
 */
const Drawer = createDrawerNavigator();

/**
 * These wrappers are constants for the sake of a stable identity. An inline arrow given as
 * `component` would look like a different screen after each render, and its nested stack would
 * start over.
 */
const Chats = () => <ScreenStack place='chats' first='RoomsListView' />;
const Profile = () => <ScreenStack place='profile' first='ProfileView' />;
const Settings = () => <ScreenStack place='settings' first='SettingsView' />;
const AdminPanel = () => <ScreenStack place='adminPanel' first='AdminPanelView' />;
const Accessibility = () => <ScreenStack place='accessibility' first='AccessibilityAndAppearanceView' />;
const NewMessage = () => <ScreenStack place='newMessage' first='NewMessageView' />;
const SavePassword = () => <ScreenStack place='savePassword' first='E2ESaveYourPasswordView' />;
const EnterPassword = () => <ScreenStack place='enterPassword' first='E2EEnterYourPasswordView' />;

// The keys used here are the names under which the same stacks are registered in InsideStack, and
// the place must match that of the wrapper above. A rename has to be made in all of these spots
// together.
for (const { name } of screensIn('newMessage')) formScreens.NewMessageStackNavigator.add(name);
for (const { name } of screensIn('savePassword')) formScreens.E2ESaveYourPasswordStackNavigator.add(name);
for (const { name } of screensIn('enterPassword')) formScreens.E2EEnterYourPasswordStackNavigator.add(name);

/**
 * All that a signed-in person reaches on a phone. Forms and other modal screens open above the drawer. A stack comes
 * with its first screen, so that nothing leads to an empty one.
 */
export function InsideStack() {
	const { theme } = useTheme();
	return (
		<Stack.Navigator
			screenLayout={Guarded}
			screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedModal' }}
		>
			<Stack.Group screenOptions={{ headerShown: false }}>
				<Stack.Screen name='DrawerNavigator' component={DrawerNavigator} />
				{screens.NewMessageView && <Stack.Screen name='NewMessageStackNavigator' component={NewMessage} />}
				{screens.E2ESaveYourPasswordView && (
					<Stack.Screen name='E2ESaveYourPasswordStackNavigator' component={SavePassword} />
				)}
				{screens.E2EEnterYourPasswordView && (
					<Stack.Screen name='E2EEnterYourPasswordStackNavigator' component={EnterPassword} />
				)}
			</Stack.Group>
			{routesIn('abovePhone')}
		</Stack.Navigator>
	);
}

/**
 * Chats is registered without a condition, so the drawer has at least one screen; another area
 * joins only if its first view is in `screens`. With `freezeOnBlur` an area that was left stays
 * mounted with its history but doesn't render until it is shown again.
 */
function DrawerNavigator() {
	const { theme } = useTheme();
	// Decides the width of the panel. Should a window of 320 count as narrow, the panel is 320 -
	// 24 = 296 wide and a strip of 24 stays free to press on. From NARROW_WINDOW upwards the style
	// is `false`, and the navigator's default width applies.
	const { width } = useWindowMetrics();
	return (
		// What slides out of the window must not make the page wider.
		<View style={styles.window}>
			<Drawer.Navigator
				drawerContent={props => (
					<Guarded>
						<SidebarDrawer {...props} />
					</Guarded>
				)}
				screenOptions={{
					swipeEnabled: false,
					overlayAccessibilityLabel: i18n.t('Close'),
					headerShown: false,
					drawerPosition: isLayoutRTL() ? 'right' : 'left',
					drawerType: 'slide',
					// Its usual margin would leave too little for whole words.
					drawerStyle: width < NARROW_WINDOW && { width: width - 24 },
					freezeOnBlur: true,
					overlayColor: `rgba(0,0,0,${themes[theme].backdropOpacity})`
				}}
			>
				<Drawer.Screen name='ChatsStackNavigator' component={Chats} />
				{screens.ProfileView && <Drawer.Screen name='ProfileStackNavigator' component={Profile} />}
				{screens.SettingsView && <Drawer.Screen name='SettingsStackNavigator' component={Settings} />}
				{screens.AdminPanelView && <Drawer.Screen name='AdminPanelStackNavigator' component={AdminPanel} />}
				{screens.AccessibilityAndAppearanceView && (
					<Drawer.Screen name='AccessibilityStackNavigator' component={Accessibility} />
				)}
			</Drawer.Navigator>
		</View>
	);
}

const styles = StyleSheet.create({ window: { flex: 1, overflow: 'hidden' } });
