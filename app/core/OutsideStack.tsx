import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useTheme } from '@/theme/ThemeContext';
import { defaultHeader, themedHeader } from './navigationStyle';
import {
	AuthenticationWebView,
	ForgotPasswordView,
	LegalView,
	LoginView,
	NewServerView,
	RegisterView,
	SendEmailConfirmationView,
	WorkspaceView
} from './screens';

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
			<OutsideModal.Screen name='AuthenticationWebView' component={AuthenticationWebView} />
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
				<Outside.Screen name='ForgotPasswordView' component={ForgotPasswordView} />
				<Outside.Screen name='SendEmailConfirmationView' component={SendEmailConfirmationView} />
				<Outside.Screen name='RegisterView' component={RegisterView} />
				<Outside.Screen name='LegalView' component={LegalView} />
			</Outside.Group>
		</Outside.Navigator>
	);
}
