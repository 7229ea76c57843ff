/** For tests: one screen, as a session has it, with the screens that it may lead to. */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { ComponentFrame } from '@/containers/ComponentFrame';
import type { AppParams, ScreenName } from '@/lib/navigation/screens';

const Stack = createNativeStackNavigator();

export async function showScreen<Name extends ScreenName>(
	name: Name,
	component: ComponentType,
	params: AppParams[Name],
	others: Partial<Record<ScreenName, ComponentType>> = {}
): Promise<void> {
	await act(async () => {
		render(
			<ComponentFrame sheet>
				<NavigationContainer>
					<Stack.Navigator screenOptions={{ header: ({ options }) => options.headerRight?.({ canGoBack: false }) }}>
						<Stack.Screen name={name} component={component} initialParams={params as object} />
						{Object.entries(others).map(([other, screen]) => (
							<Stack.Screen key={other} name={other} component={screen} />
						))}
					</Stack.Navigator>
				</NavigationContainer>
			</ComponentFrame>
		);
	});
}

/** Stands in for a screen that only has to be there. */
export const Nothing = () => null;
