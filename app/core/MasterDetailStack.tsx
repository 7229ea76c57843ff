import { createDrawerNavigator } from '@react-navigation/drawer';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { StyleSheet } from 'react-native';
import { withNavigation } from '@/helpers/screenWrappers';
import { firstColumnSide } from '@/platform/window/layoutDirection';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { RoomView } from '@/views/room/RoomView';
import { RoomsListViewWithProvider } from '@/views/rooms/RoomsListView';
import { defaultHeader, drawerStyle, themedHeader } from './navigationStyle';

const MasterDetail = createNativeStackNavigator();
const Drawer = createDrawerNavigator();
const Chats = createNativeStackNavigator();

const Room = withNavigation(RoomView);

/** All that a signed-in person reaches on a wide tablet: the rooms list stays beside the open room. */
export function MasterDetailStack() {
	const { theme } = useTheme();
	return (
		<MasterDetail.Navigator
			screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedModal' }}
		>
			<MasterDetail.Screen name='DrawerNavigator' component={DrawerNavigator} options={{ headerShown: false }} />
		</MasterDetail.Navigator>
	);
}

function DrawerNavigator() {
	const { colors } = useTheme();
	return (
		<Drawer.Navigator
			drawerContent={() => <RoomsListViewWithProvider />}
			screenOptions={{
				drawerType: 'permanent',
				drawerPosition: firstColumnSide,
				headerShown: false,
				drawerStyle: [drawerStyle, styles.list, { borderEndColor: colors.strokeLight }]
			}}
		>
			<Drawer.Screen name='ChatsStackNavigator' component={ChatsStack} />
		</Drawer.Navigator>
	);
}

function ChatsStack() {
	const { theme } = useTheme();
	return (
		<Chats.Navigator screenOptions={{ ...defaultHeader, ...themedHeader(theme) }}>
			<Chats.Screen name='RoomView' component={Room} options={{ title: '' }} />
		</Chats.Navigator>
	);
}

const styles = StyleSheet.create({ list: { borderEndWidth: hairlineWidth } });
