import { useImperativeHandle, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { isLayoutRTL } from '../window/layoutDirection';
import type { PagerProps } from './pagerTypes';

export type { PagerHandle } from './pagerTypes';

/** Pages side by side, one in sight, between which the user swipes. */
export function Pager({ ref, pages, onIndexChange }: PagerProps) {
	const scroller = useRef<ScrollView>(null);
	const [width, setWidth] = useState(0);
	// The device counts from the left, also where the first page stands on the right.
	const placeOf = (index: number) => (isLayoutRTL() ? pages.length - 1 - index : index);
	useImperativeHandle(ref, () => ({
		show: index => scroller.current?.scrollTo({ x: placeOf(index) * width, animated: false })
	}));
	return (
		<ScrollView
			ref={scroller}
			horizontal
			pagingEnabled
			showsHorizontalScrollIndicator={false}
			keyboardShouldPersistTaps='always'
			onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
			onMomentumScrollEnd={({ nativeEvent }) =>
				width > 0 && onIndexChange(placeOf(Math.round(nativeEvent.contentOffset.x / width)))
			}
			style={styles.fill}
			contentContainerStyle={{ width: `${pages.length * 100}%` }}
		>
			{pages.map(page => (
				<View key={page.key} style={styles.fill}>
					{page}
				</View>
			))}
		</ScrollView>
	);
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
