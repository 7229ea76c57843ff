/** Wrappers for screens that take their surroundings as properties. */
import { useNavigation } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { wrap, wrapperFor } from '@/lib/react/propsWrapper';
import { pixelDensity, useWindowMetrics } from '@/platform/window/windowMetrics';
import { useMasterDetail } from './masterDetail';

export const withDimensions = wrapperFor('WithDimensions', () => ({ ...useWindowMetrics(), scale: pixelDensity() }));

export const withSafeAreaInsets = wrapperFor('WithSafeAreaInsets', () => ({ insets: useSafeAreaInsets() }));

export const withMasterDetail = wrapperFor('WithMasterDetail', () => ({ isMasterDetail: useMasterDetail() }));

/** For the navigators. They read a screen's options from the screen itself, so this one has no static members. */
export const withNavigation = <Props extends object>(Component: ComponentType<Props>) =>
	wrap('WithNavigation', () => ({ navigation: useNavigation() }), Component);
