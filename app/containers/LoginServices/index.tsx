import { useState } from 'react';
import { View } from 'react-native';
import Animated, { cubicBezier } from 'react-native-reanimated';
import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/store/useAppSelector';
import { ServiceList } from './ServiceList';
import { ServicesSeparator } from './ServicesSeparator';
import { COLLAPSED_SERVICES } from './sizes';

interface LoginServicesProps {
	/** Whether a form follows. */
	separator: boolean;
}

/** The ways to sign in with an account from elsewhere. A long list above a form shows its first rows only, until asked. */
export function LoginServices({ separator }: LoginServicesProps) {
	const [collapsed, setCollapsed] = useState(true);
	const [height, setHeight] = useState<number>();
	const services = useAppSelector(state => state.login.services);
	const options = useAppSelector(
		({ server, settings }) => ({
			server: server.server,
			Gitlab_URL: settings.API_Gitlab_URL,
			CAS_enabled: settings.CAS_enabled,
			CAS_login_url: settings.CAS_login_url
		}),
		shallowEqual
	);

	const all = Object.values(services);
	const shown = all.filter(service => !service.hideButtonOnMobile);
	const showLoginOnWebButton = all.length > shown.length;
	const totalServices = shown.length + (showLoginOnWebButton ? 1 : 0);
	// Without a form below there is room for all of them, and no button that would reveal the rest.
	const canCollapse = separator && totalServices > COLLAPSED_SERVICES;

	const isFolded = canCollapse && collapsed;

	const list = (
		<ServiceList
			{...options}
			// The button takes one of the places.
			services={isFolded && showLoginOnWebButton ? shown.slice(0, COLLAPSED_SERVICES - 1) : shown}
			collapsed={isFolded}
			showLoginOnWebButton={showLoginOnWebButton}
		/>
	);
	return (
		<>
			{canCollapse ? (
				<Animated.View style={[folding, { height }]}>
					{/* Long names make a button higher. */}
					<View onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>{list}</View>
				</Animated.View>
			) : (
				list
			)}
			<ServicesSeparator
				separator={separator}
				collapsed={collapsed}
				onPress={() => setCollapsed(!collapsed)}
				totalServices={totalServices}
			/>
		</>
	);
}

const folding = {
	overflow: 'hidden',
	transitionProperty: 'height',
	transitionDuration: 300,
	transitionTimingFunction: cubicBezier(0.455, 0.03, 0.515, 0.955)
} as const;
