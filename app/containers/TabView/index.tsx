import { type ReactNode, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Pressable } from '@/platform/elements/Pressable';
import { movesByArrowKeys } from '@/platform/input/arrowKeys';
import { pressedBySpaceKey } from '@/platform/input/spaceKey';
import { Pager, type PagerHandle } from '@/platform/lists/Pager';
import { scrollRowTo } from '@/platform/lists/scrollRow';
import { useTheme } from '@/theme/ThemeContext';

interface TabViewProps<Route> {
	/** Those given first stay: other ones need a new tab view. */
	routes: readonly Route[];
	/** What stands in a route's tab, in this colour. */
	renderTabItem: (route: Route, color: string) => ReactNode;
	renderScene: (scene: { route: Route }) => ReactNode;
	/** Tabs share the row equally; where that would leave less than this for each, the row scrolls. */
	leastTabWidth?: number;
}

/** A row of tabs above pages, between which the user also swipes. A page is drawn from its first visit on. */
export function TabView<Route extends { readonly key: string }>({
	routes: given,
	renderTabItem,
	renderScene,
	leastTabWidth = 0
}: TabViewProps<Route>) {
	const { colors } = useTheme();
	const [routes] = useState(given);
	const [index, setIndex] = useState(0);
	const [visited, setVisited] = useState<ReadonlySet<number>>(new Set([0]));
	const pager = useRef<PagerHandle>(null);
	const row = useRef<ScrollView>(null);
	const shownWidth = useRef(0);

	function visit(next: number): void {
		// The tab before it stays in sight too.
		scrollRowTo(row.current, {
			start: (next - 1) * leastTabWidth,
			length: routes.length * leastTabWidth,
			shown: shownWidth.current
		});
		setIndex(next);
		setVisited(before => (before.has(next) ? before : new Set(before).add(next)));
	}

	return (
		<View style={styles.fill}>
			<ScrollView
				ref={row}
				horizontal
				showsHorizontalScrollIndicator={false}
				onLayout={({ nativeEvent }) => {
					shownWidth.current = nativeEvent.layout.width;
				}}
				style={styles.row}
				contentContainerStyle={styles.rowContent}
			>
				<View
					accessibilityRole='tablist'
					style={[styles.tabs, { minWidth: routes.length * leastTabWidth }]}
					{...movesByArrowKeys(1)}
				>
					{routes.map((route, place) => {
						const isActive = place === index;
						return (
							<View key={route.key} style={styles.tab}>
								<Pressable
									{...pressedBySpaceKey}
									onPress={() => {
										visit(place);
										pager.current?.show(place);
									}}
									accessibilityRole='tab'
									aria-selected={isActive}
									tabIndex={isActive ? 0 : -1}
									hitSlop={10}
									style={({ pressed }) => [styles.item, pressed && styles.pressed]}
								>
									{renderTabItem(route, isActive ? colors.strokeHighlight : colors.fontSecondaryInfo)}
								</Pressable>
								<View
									style={[
										styles.line,
										{ backgroundColor: isActive ? colors.strokeHighlight : colors.strokeExtraLight }
									]}
								/>
							</View>
						);
					})}
				</View>
			</ScrollView>
			<Pager
				ref={pager}
				index={index}
				onIndexChange={visit}
				pages={routes.map((route, place) => (
					<View key={route.key} style={styles.fill}>
						{visited.has(place) && renderScene({ route })}
					</View>
				))}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	fill: { flex: 1 },
	row: { flexGrow: 0 },
	// The last tab's touch area must not make the row wider.
	rowContent: { minWidth: '100%', overflow: 'hidden' },
	tabs: { flexGrow: 1, flexDirection: 'row' },
	tab: { flex: 1, minWidth: 0 },
	item: { alignItems: 'center', justifyContent: 'center' },
	pressed: { opacity: 0.5 },
	line: { height: 2 }
});
