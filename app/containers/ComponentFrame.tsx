/**
 * What the app's root lays around every screen, for a component that is shown on its own: in the catalogue and in tests.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { KeyboardProvider } from '@/platform/input/keyboard';
import { type AppStore, store as appStore } from '@/store/holder';
import { InNavigation } from '@/stories/InNavigation';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';
import { ActionSheetProvider } from './ActionSheet';

interface ComponentFrameProps {
	store?: AppStore;
	/** With the sheet that components open from below. */
	sheet?: boolean;
	/** With a navigation around it, in which there is no screen. */
	navigation?: boolean;
	children: ReactNode;
}

/** A phone's. The real measures of the window replace them as soon as they are known. */
const METRICS = {
	frame: { x: 0, y: 0, width: 390, height: 844 },
	insets: { top: 0, right: 0, bottom: 0, left: 0 }
};

export function ComponentFrame({ store = appStore, sheet, navigation, children }: ComponentFrameProps) {
	const content = navigation ? <InNavigation>{children}</InNavigation> : children;
	return (
		<SafeAreaProvider initialMetrics={METRICS}>
			<Provider store={store}>
				<ResponsiveLayoutProvider>
					<GestureHandlerRootView style={styles.fill}>
						<KeyboardProvider>
							{sheet ? <ActionSheetProvider>{content}</ActionSheetProvider> : content}
						</KeyboardProvider>
					</GestureHandlerRootView>
				</ResponsiveLayoutProvider>
			</Provider>
		</SafeAreaProvider>
	);
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
