/**
 * Stacks of screens in the browser. The library's own view wraps and measures each screen and each header in a dozen
 * views, and all of them are drawn again, in every stack on the way, whenever a screen opens.
 */
import { HeaderHeightContext } from '@react-navigation/elements';
import {
	createNavigatorFactory,
	type Descriptor,
	NavigationProvider,
	type ParamListBase,
	type RouteProp,
	type StackActionHelpers,
	type StackNavigationState,
	StackRouter,
	type StackRouterOptions,
	useNavigationBuilder,
	useTheme
} from '@react-navigation/native';
import type {
	createNativeStackNavigator,
	NativeStackNavigationEventMap,
	NativeStackNavigationOptions,
	NativeStackNavigationProp,
	NativeStackNavigatorProps
} from '@react-navigation/native-stack';
import { memo, type ReactNode, type RefObject, useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { focusQuietly } from '../input/focusQuietly.web';
import { getFocus, isFocusFree } from '../input/pageFocus';
import '../input/lostFocus.web';

/** Makes a stack of screens, of which the page shows the uppermost one. */
export const createStack = () =>
	createNavigatorFactory(StackOfScreens)() as unknown as ReturnType<typeof createNativeStackNavigator>;

function StackOfScreens(props: NativeStackNavigatorProps) {
	const { state, descriptors, render } = useNavigationBuilder<
		StackNavigationState<ParamListBase>,
		StackRouterOptions,
		StackActionHelpers<ParamListBase>,
		NativeStackNavigationOptions,
		NativeStackNavigationEventMap
	>(StackRouter, props);
	const screens = state.routes.flatMap(({ key }) => descriptors[key] ?? []);
	const lowestSeen = screens.findLastIndex(({ options }) => !isTransparent(options));
	return render(
		<div style={stackStyle}>
			{screens.map((screen, index) => (
				<Scene
					key={screen.route.key}
					screen={screen}
					isSeen={index >= lowestSeen}
					isFocused={index === screens.length - 1}
				/>
			))}
		</div>
	);
}

const isTransparent = ({ presentation }: NativeStackNavigationOptions): boolean =>
	presentation === 'transparentModal' || presentation === 'containedTransparentModal';

type Screen = Descriptor<
	NativeStackNavigationOptions,
	NativeStackNavigationProp<ParamListBase>,
	RouteProp<ParamListBase>
>;

interface SceneProps {
	screen: Screen;
	/** No other screen covers it wholly. */
	isSeen: boolean;
	isFocused: boolean;
}

function Scene({ screen: { options, route, navigation, render }, isSeen, isFocused }: SceneProps) {
	const { background } = useTheme().colors;
	useFocusBack();
	const header = useRef<HTMLDivElement>(null);
	/** A new screen says only now what its header holds: drawn before, all of it would be drawn twice. */
	const [isOptionsKnown, setOptionsKnown] = useState(false);
	useLayoutEffect(() => setOptionsKnown(true), []);
	const hasHeader = options.headerShown !== false;
	const backgroundColor = isTransparent(options) ? 'transparent' : background;
	return (
		<div aria-hidden={!isFocused} style={{ ...sceneStyle, display: isSeen ? 'flex' : 'none', backgroundColor }}>
			{hasHeader && (
				<div ref={header} style={headerStyle}>
					{isOptionsKnown && <SceneHeader options={options} route={route} navigation={navigation} />}
				</div>
			)}
			<div style={stackStyle}>
				<HeaderHeight header={hasHeader ? header : null}>{render()}</HeaderHeight>
			</div>
		</div>
	);
}

/** Whoever works with the keyboard goes on where they were before the screen opened, not at the top of the page. */
function useFocusBack(): void {
	const [before] = useState(getFocus);
	useEffect(
		() => () => {
			if (before instanceof HTMLElement && isFocusFree()) focusQuietly(before);
		},
		[before]
	);
}

/** Is drawn again only for other options, not whenever a screen opens or closes above it. */
const SceneHeader = memo(
	({ options, route, navigation }: Omit<Screen, 'render'>) => (
		<NavigationProvider route={route} navigation={navigation}>
			{options.header?.({ options, route, navigation })}
		</NavigationProvider>
	),
	(before, now) =>
		before.route === now.route && before.navigation === now.navigation && isShallowEqual(before.options, now.options)
);
SceneHeader.displayName = 'SceneHeader';

function isShallowEqual(one: object, other: object): boolean {
	const entries = Object.entries(one);
	return (
		entries.length === Object.keys(other).length &&
		entries.every(([name, value]) => Object.is(value, Reflect.get(other, name)))
	);
}

/** Tells the screen how much its header takes, once that is known. A screen without one lies below that of its stack. */
function HeaderHeight({ header, children }: { header: RefObject<HTMLDivElement | null> | null; children: ReactNode }) {
	const outer = useContext(HeaderHeightContext);
	const [height, setHeight] = useState<number>();
	useEffect(() => {
		if (!header?.current) return;
		// Asked at once, it would have the page laid out in the middle of opening the screen.
		const sizes = new ResizeObserver(([size]) => size && setHeight(size.contentRect.height));
		sizes.observe(header.current);
		return () => sizes.disconnect();
	}, [header]);
	return <HeaderHeightContext value={(header && height) ?? outer ?? 0}>{children}</HeaderHeightContext>;
}

const stackStyle = {
	position: 'relative',
	display: 'flex',
	flexDirection: 'column',
	flex: 1,
	minWidth: 0,
	minHeight: 0
} as const;
const sceneStyle = { position: 'absolute', inset: 0, flexDirection: 'column' } as const;
const headerStyle = { position: 'relative', zIndex: 1, display: 'flex', flexDirection: 'column' } as const;
