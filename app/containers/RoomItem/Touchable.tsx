import { type ReactNode, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { clipped } from '@/platform/elements/clipped';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { rowActions } from '@/platform/rowAccessibility';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';
import { changeFavorite, changeReadState, hide } from './roomActions';
import { SwipeActions } from './SwipeActions';
import { releaseRow } from './swipe';

interface TouchableProps {
	rid: string;
	isRead: boolean;
	isFavorite: boolean;
	/** The room is the one open beside the list. */
	isFocused?: boolean;
	swipeEnabled?: boolean;
	width: number;
	height: number;
	onPress?: () => void;
	onLongPress?: () => void;
	accessibilityLabel: string;
	accessibilityHint?: string;
	testID?: string;
	children: ReactNode;
}

/** Slides sideways to uncover what can be done to the room. A long swipe does the outermost of it at once. */
export function Touchable({
	rid,
	isRead,
	isFavorite,
	isFocused = false,
	swipeEnabled = true,
	width,
	height,
	onPress,
	onLongPress,
	children,
	...touch
}: TouchableProps) {
	const { colors } = useTheme();
	const { pan, shift, hasMoved, isOpen, close } = useSwipe({ rid, width, enabled: swipeEnabled });
	const rowStyle = useAnimatedStyle(() => ({ transform: [{ translateX: shift.value }] }));

	const closeOr = (act?: () => void) => () => (isOpen() ? close() : act?.());
	const longPress = closeOr(onLongPress);
	const closeAnd = (act: (rid: string) => Promise<void>) => () => {
		void act(rid);
		close();
	};
	return (
		<View style={[clipped, styles.frame, { width, height }]}>
			{hasMoved && (
				<SwipeActions
					shift={shift}
					width={width}
					height={height}
					isRead={isRead}
					isFavorite={isFavorite}
					onRead={closeAnd(changeReadState)}
					onFavorite={closeAnd(changeFavorite)}
					onHide={closeAnd(hide)}
				/>
			)}
			<GestureDetector gesture={pan} touchAction='pan-y'>
				<Animated.View style={rowStyle}>
					<Touch
						{...touch}
						{...rowActions([{ name: 'more', label: i18n.t('More') }], longPress)}
						onPress={closeOr(onPress)}
						onLongPress={longPress}
						style={{ backgroundColor: isFocused ? colors.surfaceTint : colors.surfaceRoom }}
					>
						{children}
					</Touch>
				</Animated.View>
			</GestureDetector>
		</View>
	);
}

const spring = { overshootClamping: true };

function useSwipe({ rid, width, enabled }: { rid: string; width: number; enabled: boolean }) {
	const shift = useSharedValue(0);
	const restShared = useSharedValue(0);
	const rest = useRef(0);
	// Most rows are never swiped, so they do without what lies behind them.
	const [hasMoved, setHasMoved] = useState(false);

	const swipe = useMemo(() => {
		function settle(offset: number): void {
			rest.current = offset;
			restShared.value = offset;
			shift.value = withSpring(offset, spring);
		}
		function begin(): void {
			ignoreClickOfDrag();
			setHasMoved(true);
		}
		function release(distance: number): void {
			const { rest: next, action } = releaseRow(rest.current, distance, isLayoutRTL());
			settle(next);
			if (action) void (action === 'read' ? changeReadState : hide)(rid);
		}
		const pan = Gesture.Pan()
			.enabled(enabled)
			.activeOffsetX([-10, 10])
			.failOffsetY([-20, 20])
			.onStart(() => {
				scheduleOnRN(begin);
			})
			.onUpdate(({ translationX }) => {
				shift.value = Math.min(restShared.value + translationX, 2 * width);
			})
			.onEnd(({ translationX }) => {
				scheduleOnRN(release, translationX);
			});
		return { pan, isOpen: () => rest.current !== 0, close: () => settle(0) };
	}, [rid, width, enabled, shift, restShared]);
	return { ...swipe, shift, hasMoved };
}

// The width is the list's at most: one point more, and a browser could scroll the list sideways.
const styles = StyleSheet.create({ frame: { maxWidth: '100%' } });
