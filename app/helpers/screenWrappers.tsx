/**
 * Wrappers for screens that take their surroundings as properties. What a wrapper gives goes before a property of the
 * same name, a `ref` reaches the screen, and its static members, such as `navigationOptions`, stand on the wrapper too.
 */
import { useNavigation } from '@react-navigation/native';
import { type ComponentType, memo } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { componentStatics } from '@/lib/componentStatics';
import { pixelDensity, useWindowMetrics } from '@/platform/windowMetrics';
import { useMasterDetail } from './masterDetail';

export const withDimensions = wrapperFor('WithDimensions', () => ({ ...useWindowMetrics(), scale: pixelDensity() }));

export const withSafeAreaInsets = wrapperFor('WithSafeAreaInsets', () => ({ insets: useSafeAreaInsets() }));

export const withMasterDetail = wrapperFor('WithMasterDetail', () => ({ isMasterDetail: useMasterDetail() }));

/** For the navigators. They read a screen's options from the screen itself, so this one has no static members. */
export function withNavigation<Props extends object>(Component: ComponentType<Props>) {
	return wrap('WithNavigation', () => ({ navigation: useNavigation() }), Component);
}

function wrapperFor<Given extends object>(name: string, useGiven: () => Given) {
	return <Props extends object, Statics extends object>(Component: ComponentType<Props> & Statics) => {
		const Wrapped = wrap(name, useGiven, Component as ComponentType<Props>);
		return Object.assign(Wrapped, componentStatics(Component) as Omit<Statics, keyof typeof Wrapped | 'prototype'>);
	};
}

function wrap<Props extends object, Given extends object>(
	name: string,
	useGiven: () => Given,
	Component: ComponentType<Props>
) {
	const Wrapped = memo((props: Omit<Props, keyof Given>) => {
		const given = useGiven();
		// Together the two parts make up all of the component's props; the compiler can't add them up.
		return <Component {...(props as Props)} {...given} />;
	});
	Wrapped.displayName = `${name}(${Component.displayName || Component.name || 'Component'})`;
	return Wrapped;
}
