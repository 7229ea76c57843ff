import { createDrawerNavigator } from '@react-navigation/drawer';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { withNavigation } from '@/helpers/screenWrappers';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { themes } from '@/theme/colors';
import { useTheme } from '@/theme/ThemeContext';
import { RoomView } from '@/views/room/RoomView';
import { RoomsListViewWithProvider } from '@/views/rooms/RoomsListView';
import { defaultHeader, themedHeader } from './navigationStyle';
import { SidebarDrawer } from './SidebarDrawer';

const Inside = createNativeStackNavigator();
const Drawer = createDrawerNavigator();
const Chats = createNativeStackNavigator();

const Room = withNavigation(RoomView);

/** All that a signed-in person reaches on a phone. Forms and other modal screens open above the drawer. */
export function InsideStack() {
	const { theme } = useTheme();
	return (
		<Inside.Navigator screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedModal' }}>
			<Inside.Screen name='DrawerNavigator' component={DrawerNavigator} options={{ headerShown: false }} />
		</Inside.Navigator>
	);
}

function DrawerNavigator() {
	const { theme } = useTheme();
	return (
		// What slides out of the window must not make the page wider.
		<View style={styles.window}>
			<Drawer.Navigator
				drawerContent={props => <SidebarDrawer {...props} />}
				screenOptions={{
					swipeEnabled: false,
					headerShown: false,
					drawerPosition: isLayoutRTL() ? 'right' : 'left',
					drawerType: 'slide',
					freezeOnBlur: true,
					overlayColor: `rgba(0,0,0,${themes[theme].backdropOpacity})`
				}}
			>
				<Drawer.Screen name='ChatsStackNavigator' component={ChatsStack} />
			</Drawer.Navigator>
		</View>
	);
}

function ChatsStack() {
	const { theme } = useTheme();
	return (
		<Chats.Navigator screenOptions={{ ...defaultHeader, ...themedHeader(theme) }}>
			<Chats.Screen name='RoomsListView' component={RoomsListViewWithProvider} options={{ freezeOnBlur: true }} />
			<Chats.Screen name='RoomView' component={Room} />
		</Chats.Navigator>
	);
}

const styles = StyleSheet.create({ window: { flex: 1, overflow: 'hidden' } });
