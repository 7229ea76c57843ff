import { useTheme } from '@/theme/ThemeContext';
import { defaultHeader, themedHeader } from './navigationStyle';
import { Guarded, routesIn, ScreenStack, Stack } from './stacks';

const Start = () => <ScreenStack place='start' first='NewServerView' />;

/** What a person who isn't signed in can reach. The page of an external login opens above it all. */
export function OutsideStack() {
	const { theme } = useTheme();
	return (
		<Stack.Navigator
			screenLayout={Guarded}
			screenOptions={{ ...defaultHeader, ...themedHeader(theme), presentation: 'containedTransparentModal' }}
		>
			<Stack.Screen name='OutsideStack' component={Start} options={{ headerShown: false }} />
			{routesIn('aboveStart')}
		</Stack.Navigator>
	);
}
