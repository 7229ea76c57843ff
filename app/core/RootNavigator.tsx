import { takeRoomsTo } from '@/lib/navigation/layouts';
import { createStack } from '@/platform/navigation/stack';
import { themes } from '@/theme/colors';
import { useTheme } from '@/theme/ThemeContext';
import { AuthLoading } from './AuthLoading';
import { EmptyScreen } from './EmptyScreen';
import { InsideStack } from './InsideStack';
import { MasterDetailStack } from './MasterDetailStack';
import { OutsideStack } from './OutsideStack';
import {
	useIsInside,
	useIsLoading,
	useIsMasterDetail,
	useIsOutside,
	useIsSetUsername,
	useIsShareExtension
} from './rootGroups';
import { SetUsernameStack } from './SetUsernameStack';

const Stack = createStack();

/** One tree at a time. Changing to another one drops the old one with its whole history, except for the open room. */
export function RootNavigator() {
	const { theme } = useTheme();
	return (
		<Stack.Navigator
			screenOptions={{ headerShown: false, animation: 'none', navigationBarColor: themes[theme].surfaceLight }}
		>
			{useIsLoading() && <Stack.Screen name='AuthLoading' component={AuthLoading} />}
			{useIsOutside() && <Stack.Screen name='OutsideStack' component={OutsideStack} />}
			{useIsMasterDetail() && (
				<Stack.Screen
					name='MasterDetailStack'
					component={MasterDetailStack}
					initialParams={takeRoomsTo('MasterDetailStack')}
				/>
			)}
			{useIsInside() && (
				<Stack.Screen name='InsideStack' component={InsideStack} initialParams={takeRoomsTo('InsideStack')} />
			)}
			{useIsSetUsername() && <Stack.Screen name='SetUsernameStack' component={SetUsernameStack} />}
			{useIsShareExtension() && <Stack.Screen name='ShareExtensionStack' component={EmptyScreen} />}
		</Stack.Navigator>
	);
}
