import type { ViewStyle } from 'react-native';
import { isLayoutRTL } from '@/platform/window/layoutDirection';

/** Keypads count from left to right in every language, and the dots fill the same way. */
export const keypadRow: ViewStyle = {
	flexDirection: isLayoutRTL() ? 'row-reverse' : 'row',
	alignItems: 'center',
	justifyContent: 'center'
};
