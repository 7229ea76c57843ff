/** For tests: one screen, as a session has it, with the screens that it may lead to. */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import type { AppParams, ScreenName } from '@/lib/navigation/screens';
import { store } from '@/store/holder';
import { ResponsiveLayoutProvider } from '@/theme/responsiveLayout';

const METRICS = {
	frame: { x: 0, y: 0, width: 390, height: 844 },
	insets: { top: 0, right: 0, bottom: 0, left: 0 }
};

const Stack = createNativeStackNavigator();

export async function showScreen<Name extends ScreenName>(
	name: Name,
	component: ComponentType,
	params: AppParams[Name],
	others: Partial<Record<ScreenName, ComponentType>> = {}
): Promise<void> {
	await act(async () => {
		render(
			<Provider store={store}>
				<SafeAreaProvider initialMetrics={METRICS}>
					<ResponsiveLayoutProvider>
						<ActionSheetProvider>
							<NavigationContainer>
								<Stack.Navigator
									screenOptions={{ header: ({ options }) => options.headerRight?.({ canGoBack: false }) }}
								>
									<Stack.Screen name={name} component={component} initialParams={params as object} />
									{Object.entries(others).map(([other, screen]) => (
										<Stack.Screen key={other} name={other} component={screen} />
									))}
								</Stack.Navigator>
							</NavigationContainer>
						</ActionSheetProvider>
					</ResponsiveLayoutProvider>
				</SafeAreaProvider>
			</Provider>
		);
	});
}

/** Stands in for a screen that only has to be there. */
export const Nothing = () => null;
