import { NavigationContainer, type NavigationState } from '@react-navigation/native';
import { useEffect } from 'react';
import { IncomingCall } from '@/containers/IncomingCall';
import { ConferenceRing } from '@/containers/IncomingCall/ConferenceRing';
import { MediaCallHeader } from '@/containers/MediaCallHeader';
import { setCurrentScreen } from '@/lib/log';
import { unsavedForms } from '@/lib/navigation/leaveGuard';
import { getActiveRouteName, NavigationService } from '@/lib/navigation/navigationService';
import { useIsSheetOpen } from '@/lib/navigation/openSheet';
import { followTitle } from '@/lib/navigation/screenTitle';
import { emitter } from '@/lib/signals/emitter';
import { Coverable } from '@/platform/elements/Coverable';
import { onBackPress } from '@/platform/input/backButton';
import { noteScreen } from '@/platform/input/firstMoment';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { holdPage } from '@/platform/window/pageClose';
import { showPageTitle } from '@/platform/window/pageTitle';
import { isInCall } from '@/services/calls/mayEndCall';
import { hasBegun } from '@/services/messages/sending/begun';
import { useAppSelector } from '@/store/useAppSelector';
import { navigationTheme } from '@/theme/navigationTheme';
import { useTheme } from '@/theme/ThemeContext';
import { RootNavigator } from './RootNavigator';

const { navigationRef, routeNameRef } = NavigationService;

/** The one navigation container of the app, and what the rest of the app learns from it. */
export function AppContainer() {
	const root = useAppSelector(state => state.app.root);
	const { theme } = useTheme();
	const isCovered = useIsSheetOpen();

	useEffect(() => {
		// A new tree counts as a new screen, whatever its name.
		if (root) reportScreen(navigationRef.current?.getRootState());
	}, [root]);

	// biome-ignore lint/correctness/useExhaustiveDependencies: there is a container as soon as there is a root.
	useEffect(() => followTitle(showPageTitle), [root]);
	useEffect(() => onBackPress(goBack), []);
	useEffect(() => holdPage(() => unsavedForms().length > 0 || hasBegun() || isInCall()), []);

	if (!root) return null;
	return (
		<>
			<Coverable isCovered={isCovered}>
				<MediaCallHeader />
				<NavigationContainer
					ref={navigationRef}
					theme={navigationTheme(theme)}
					direction={isLayoutRTL() ? 'rtl' : 'ltr'}
					documentTitle={ownTitle}
					onReady={() => emitter.emit('navigationReady')}
					onStateChange={state => {
						if (getActiveRouteName(state) !== routeNameRef.current) reportScreen(state);
					}}
				>
					<RootNavigator />
				</NavigationContainer>
			</Coverable>
			<IncomingCall />
			<ConferenceRing />
		</>
	);
}

/** The library would set it several times in the middle of a change of screens. */
const ownTitle = { enabled: false };

function reportScreen(state: NavigationState | undefined): void {
	const name = getActiveRouteName(state);
	routeNameRef.current = name;
	noteScreen();
	if (name) setCurrentScreen(name);
}

/** On devices the navigation library listens for the back button itself; in the browser nobody else does. */
function goBack(): boolean {
	const container = navigationRef.current;
	if (!container?.canGoBack()) return false;
	container.goBack();
	return true;
}
