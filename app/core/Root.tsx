import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import { InAppNotification } from '@/containers/InAppNotification';
import { Loading } from '@/containers/Loading';
import { Toast } from '@/containers/Toast';
import { TwoFactor } from '@/containers/TwoFactor';
import { useLanguage } from '@/i18n/useLanguage';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { setupMediaCallEvents } from '@/notifications/mediaCallEvents';
import { setupVideoConfActionListener } from '@/notifications/videoConfActions';
import { KeyboardProvider } from '@/platform/input/keyboard';
import { themes } from '@/theme/colors';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import { StatusBar } from '@/theme/StatusBar';
import { ThemeContextProvider } from '@/theme/ThemeContext';
import { ChangePasscodeView } from '@/views/start/ChangePasscodeView';
import { ScreenLockedView } from '@/views/start/ScreenLockedView';
import { AnimatedSplashScreen } from './AnimatedSplashScreen';
import { AppContainer } from './AppContainer';
import { appStore } from './appStore';
import { BrokenApp, BrokenScreen } from './BrokenScreen';
import { openLaterLinks } from './laterLinks';
import { getMediaCallEventsAdapters, init, initCrashReport } from './startUp';
import { useRootTheme } from './useRootTheme';

/** The top of the view tree: it starts the app and lays what may cover every screen above the navigator. */
export function Root() {
	const { theme, themePreferences, setTheme } = useRootTheme();
	const language = useLanguage();
	const [showSplash, setShowSplash] = useState(true);
	const hideSplash = useCallback(() => setShowSplash(false), []);

	return (
		<SafeAreaProvider style={{ backgroundColor: themes[theme].surfaceRoom }}>
			<Provider store={appStore}>
				<ThemeContextProvider theme={theme} language={language} themePreferences={themePreferences} setTheme={setTheme}>
					<ResponsiveLayoutProvider>
						<GestureHandlerRootView style={styles.root}>
							<ErrorBoundary fallback={retry => <BrokenApp onRetry={retry} />}>
								<KeyboardProvider>
									<ActionSheetProvider>
										<StatusBar />
										<ErrorBoundary fallback={retry => <BrokenScreen onRetry={retry} />}>
											<AppContainer />
										</ErrorBoundary>
										<TwoFactor />
										<ScreenLockedView />
										<ChangePasscodeView />
										<ErrorBoundary>
											<InAppNotification />
										</ErrorBoundary>
										<Toast />
										<Loading />
										<Start />
									</ActionSheetProvider>
								</KeyboardProvider>
							</ErrorBoundary>
							{showSplash && <AnimatedSplashScreen onComplete={hideSplash} />}
						</GestureHandlerRootView>
					</ResponsiveLayoutProvider>
				</ThemeContextProvider>
			</Provider>
		</SafeAreaProvider>
	);
}

/**
 * Stands behind all that the start may ask for something at once, such as the screen lock: the safe area keeps its
 * content back until it has been measured, and nobody would hear a question before that.
 */
function Start() {
	// The start is decided once for each window, however often React runs the effects.
	const decided = useRef(false);
	useEffect(() => {
		if (decided.current) return;
		decided.current = true;
		void init();
		initCrashReport();
	}, []);

	useEffect(() => {
		const cleanUps = [
			openLaterLinks(),
			setupVideoConfActionListener(),
			setupMediaCallEvents(getMediaCallEventsAdapters())
		];
		return () => {
			for (const cleanUp of cleanUps) cleanUp();
		};
	}, []);

	return null;
}

const styles = StyleSheet.create({ root: { flex: 1 } });
