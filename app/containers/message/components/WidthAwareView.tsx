import { createContext, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { widthOf } from '@/platform/elements/widthOf';

/** How wide a picture may be, in whole points. 0 while nobody knows. */
export const WidthAwareContext = createContext(0);

/** Most columns are as wide as the one before, and a picture that is drawn right at once needn't be drawn twice. */
let usualWidth = 0;

export function WidthAwareView({ children }: { children?: ReactNode }) {
	const view = useRef<View>(null);
	const [width, setWidth] = useState(usualWidth);
	const keep = (measured: number) => {
		if (!measured) return;
		usualWidth = Math.floor(measured);
		setWidth(usualWidth);
	};
	// biome-ignore lint/correctness/useExhaustiveDependencies: the first layout; `onLayout` tells of later ones.
	useLayoutEffect(() => keep(widthOf(view.current)), []);
	return (
		<View ref={view} onLayout={({ nativeEvent }) => keep(nativeEvent.layout.width)}>
			<WidthAwareContext.Provider value={width}>{children}</WidthAwareContext.Provider>
		</View>
	);
}
