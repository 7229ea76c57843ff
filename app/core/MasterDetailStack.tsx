/*
 * Lays out the wide window: a permanent drawer holds the rooms list, and its single screen is the
 * stack of the open room. Forms open in a second stack inside ModalContainer, which lies above
 * both as one transparent route of the outer stack. Further routes of that outer stack cover the
 * whole layout. Loading the module enters the names of the sheet's screens in `formScreens`.
 */
import { createDrawerNavigator } from '@react-navigation/drawer';
import { StyleSheet } from 'react-native';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { formScreens } from '@/lib/navigation/screens';
import { firstColumnSide } from '@/platform/window/layoutDirection';
import { hairlineWidth, useWindowMetrics } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { RoomsListViewWithProvider } from '@/views/rooms/RoomsListView';
import { ModalContainer } from './ModalContainer';
import { defaultHeader, drawerStyle, themedHeader } from './navigationStyle';
import { Guarded, routesIn, ScreenStack, Stack, screensIn } from './stacks';

const Drawer = createDrawerNavigator();
const Chats = () => <ScreenStack place='besideList' first='RoomView' />;
/**
 * Worked out once while the module loads, and used twice: its length decides whether
 * ModalStackNavigator is registered, and its elements are that navigator's children. So the sheet
 * can't be opened without a screen in it.
 */
const sheet = routesIn('sheet');

for (const { name } of screensIn('sheet')) formScreens.ModalStackNavigator.add(name);

/** All that a signed-in person reaches on a wide tablet: the rooms list stays beside the open room. */
export function MasterDetailStack() {
	const { theme } = useTheme();
	return (
		<Stack.Navigator
			screenLayout={Guarded}
			screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedModal' }}
		>
			<Stack.Screen name='DrawerNavigator' component={DrawerNavigator} options={{ headerShown: false }} />
			{sheet.length > 0 && (
				<Stack.Screen
					name='ModalStackNavigator'
					component={ModalStack}
					options={{ headerShown: false, presentation: 'containedTransparentModal' }}
				/>
			)}
			{routesIn('aboveTablet')}
		</Stack.Navigator>
	);
}

/** Below this nothing could be read beside the list. */
const LEAST_WIDTH = 560;

/**
 * In a window 559 wide the list is hidden, at 560 it shows. It is hidden by style and not left
 * out, so it stays mounted and keeps its state when the window grows again.
 */
function DrawerNavigator() {
	const { colors } = useTheme();
	// What has begun in the room holds this layout, also in a window that has become narrow.
	const isNarrow = useWindowMetrics().width < LEAST_WIDTH;
	return (
		<Drawer.Navigator
			drawerContent={() => (
				<Guarded>
					<RoomsListViewWithProvider />
				</Guarded>
			)}
			screenOptions={{
				drawerType: 'permanent',
				drawerPosition: firstColumnSide,
				headerShown: false,
				drawerStyle: [drawerStyle, styles.list, { borderEndColor: colors.strokeLight }, isNarrow && styles.hidden]
			}}
		>
			<Drawer.Screen name='ChatsStackNavigator' component={Chats} />
		</Drawer.Navigator>
	);
}

function ModalStack() {
	const { theme } = useTheme();
	// Taken out here, above the inner navigator, because ModalContainer needs the navigation of
	// the route that holds the sheet. Its `pop` then drops the sheet with all its forms, where
	// that of an inner screen would go back by one form.
	const navigation = useAppNavigation();
	return (
		<ModalContainer navigation={navigation} theme={theme}>
			<Stack.Navigator screenLayout={Guarded} screenOptions={{ ...defaultHeader, ...themedHeader(theme) }}>
				{sheet}
			</Stack.Navigator>
		</ModalContainer>
	);
}

const styles = StyleSheet.create({ list: { borderEndWidth: hairlineWidth }, hidden: { display: 'none' } });
