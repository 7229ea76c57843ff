/*
 * Chooses the top-level tree from the state of the app. The hooks of `rootGroups` say which
 * screens are registered, and the navigator moves on by itself when the current one is no longer
 * among them.
 */
import { takeRoomsTo } from '@/lib/navigation/layouts';
import { createStack } from '@/platform/navigation/stack';
import { useAppSelector } from '@/store/useAppSelector';
import { themes } from '@/theme/colors';
import { useTheme } from '@/theme/ThemeContext';
import { AuthLoading } from './AuthLoading';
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
import { ShareExtensionStack } from './ShareExtensionStack';

const Stack = createStack();

/** One tree at a time. Changing to another one drops the old one with its whole history, except for the open room. */
export function RootNavigator() {
	const { theme } = useTheme();
	// Counts into the screen's `navigationKey` below. When it goes from 1 to 2, `share-1` becomes
	// `share-2`, and the navigator drops the old route and mounts a new one of the same name.
	const round = useAppSelector(({ share }) => share.round);
	// The hooks inside the JSX stand on the left of `&&`, so they run in the same order on each
	// render, as React requires. Putting one behind another condition would break that.
	// `initialParams` counts only when its route is created; later renders don't change an open
	// tree.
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
			{useIsShareExtension() && (
				// What comes next must not find the screens of what came before.
				<Stack.Screen navigationKey={`share-${round}`} name='ShareExtensionStack' component={ShareExtensionStack} />
			)}
		</Stack.Navigator>
	);
}
