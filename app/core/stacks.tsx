/** Makes the navigators' screens of the table. */
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType, ReactElement } from 'react';
import { useLanguage } from '@/i18n/useLanguage';
import type { ScreenName } from '@/lib/navigation/screens';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { createStack } from '@/platform/navigation/stack';
import { useTheme } from '@/theme/ThemeContext';
import { BrokenScreen } from './BrokenScreen';
import { defaultHeader, themedHeader } from './navigationStyle';
import { type Place, screens } from './screens';

export const Stack = createStack();

/** Which parameters a screen takes is of no interest here. */
interface AnyScreen {
	readonly getComponent: () => ComponentType;
	readonly in: readonly Place[];
	readonly options?: NativeStackNavigationOptions;
}

/** The navigator holds back whatever is drawn above a screen, a new language too. */
function ScreenInLanguage({ getComponent, ...props }: Pick<AnyScreen, 'getComponent'>) {
	useLanguage();
	const Screen = getComponent();
	return <Screen {...props} />;
}

// A screen is drawn anew whenever it gets another function here, so each has one for good.
const table = (Object.entries(screens) as [ScreenName, AnyScreen | undefined][]).flatMap(([name, screen]) =>
	screen
		? {
				name,
				...screen,
				draw: (props: object) => <ScreenInLanguage getComponent={screen.getComponent} {...props} />
			}
		: []
);

export const screensIn = (place: Place) => table.filter(screen => screen.in.includes(place));

export const routesIn = (place: Place) =>
	screensIn(place).map(({ name, draw, options }) => (
		<Stack.Screen key={name} name={name} options={options}>
			{draw}
		</Stack.Screen>
	));

/** The stack of a place, which begins with `first`. */
export function ScreenStack({ place, first }: { place: Place; first: ScreenName }) {
	const { theme } = useTheme();
	return (
		<Stack.Navigator
			initialRouteName={first}
			screenLayout={Guarded}
			screenOptions={{ ...defaultHeader, ...themedHeader(theme) }}
		>
			{routesIn(place)}
		</Stack.Navigator>
	);
}

/** What a screen draws can come from outside. One that fails must not take the others with it. */
export const Guarded = ({ children }: { children: ReactElement }) => (
	<ErrorBoundary fallback={retry => <BrokenScreen onRetry={retry} />}>{children}</ErrorBoundary>
);
