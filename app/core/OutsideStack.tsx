import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useTheme } from '@/theme/ThemeContext';
import { LoginView } from '@/views/start/LoginView';
import { NewServerView } from '@/views/start/NewServerView';
import { WorkspaceView } from '@/views/start/WorkspaceView';
import { EmptyScreen } from './EmptyScreen';
import { defaultHeader, themedHeader } from './navigationStyle';

const Outside = createNativeStackNavigator();
const OutsideModal = createNativeStackNavigator();

/** What a person who isn't signed in can reach. The page of an external login opens above it all. */
export function OutsideStack() {
	const { theme } = useTheme();
	return (
		<OutsideModal.Navigator
			screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedTransparentModal' }}
		>
			<OutsideModal.Screen name='OutsideStack' component={OutsideScreens} options={{ headerShown: false }} />
			<OutsideModal.Screen name='AuthenticationWebView' component={EmptyScreen} />
		</OutsideModal.Navigator>
	);
}

function OutsideScreens() {
	const { theme } = useTheme();
	return (
		<Outside.Navigator screenOptions={themedHeader(theme)}>
			<Outside.Screen name='NewServerView' component={NewServerView} />
			<Outside.Group screenOptions={defaultHeader}>
				<Outside.Screen name='WorkspaceView' component={WorkspaceView} />
				<Outside.Screen name='LoginView' component={LoginView} />
			</Outside.Group>
		</Outside.Navigator>
	);
}
