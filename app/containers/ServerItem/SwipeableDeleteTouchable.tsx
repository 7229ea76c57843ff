/*
 * Lays a delete button behind a pressable row and moves both with the styles that useSwipeToDelete
 * computes. The hook holds the offsets and decides what a released swipe means. A long swipe, a
 * press on the button and the accessibility action all end in the same function.
 */
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { CustomIcon } from '@/containers/CustomIcon';
import { ACTION_WIDTH } from '@/containers/swipeDistances';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { clipped } from '@/platform/elements/clipped';
import { useTheme } from '@/theme/ThemeContext';
import type { ServerItemTouchableProps } from './ServerItemTouchable';
import { useSwipeToDelete } from './useSwipeToDelete';

/**
 * Makes the optional handler required. ServerItemTouchable draws a plain row when there is none.
 */
type SwipeableDeleteTouchableProps = ServerItemTouchableProps & { onDeletePress: () => void };

/** A row that slides towards its start to uncover a delete button. A long swipe deletes at once. */
export function SwipeableDeleteTouchable({
	children,
	testID,
	onPress,
	onDeletePress,
	...accessibility
}: SwipeableDeleteTouchableProps) {
	const { colors } = useTheme();
	// The hook is given a function that itself uses the hook's close. This works because the
	// declaration below is hoisted and runs only later, when close has its value.
	const { pan, rowStyle, backgroundStyle, buttonStyle, isOpen, open, close } = useSwipeToDelete(remove);

	// After a long swipe the hook calls this without settling the row, so the close here is what
	// brings it back to its place. Without it, a row that outlives the call would stay where the
	// finger left it.
	function remove(): void {
		close();
		onDeletePress();
	}

	// While the row is open, a press on it only closes it and doesn't choose the workspace. The
	// button comes later in the tree, so the row needs its zIndex to cover it.
	return (
		<View style={clipped}>
			<GestureDetector gesture={pan} touchAction='pan-y'>
				<Animated.View style={[styles.above, rowStyle]}>
					<Touch
						accessible
						accessibilityActions={[{ name: 'delete', label: i18n.t('Delete') }]}
						onAccessibilityAction={({ nativeEvent }) => nativeEvent.actionName === 'delete' && remove()}
						{...accessibility}
						testID={testID}
						onPress={() => (isOpen() ? close() : onPress())}
						style={{ backgroundColor: colors.surfaceLight }}
					>
						{children}
					</Touch>
				</Animated.View>
			</GestureDetector>
			<Animated.View
				style={[styles.behind, { backgroundColor: colors.buttonBackgroundDangerDefault }, backgroundStyle]}
			>
				<Animated.View style={[styles.button, buttonStyle]}>
					<Touch
						onPress={remove}
						// The keyboard reaches the button behind the row, which must show it then.
						onFocus={open}
						onBlur={close}
						accessibilityLabel={i18n.t('Delete')}
						testID={`${testID}-delete`}
						underlayColor={colors.buttonBackgroundDangerPress}
						rectButtonStyle={styles.fill}
						style={styles.buttonContent}
					>
						<CustomIcon name='delete' size={24} color={colors.fontWhite} />
					</Touch>
				</Animated.View>
			</Animated.View>
		</View>
	);
}

/**
 * The button sits at the row's end and is as wide as the distance at which an open row rests, so
 * it fills the uncovered strip.
 */
const styles = StyleSheet.create({
	above: { zIndex: 1 },
	behind: { ...StyleSheet.absoluteFill, alignItems: 'flex-end' },
	button: { flex: 1, width: ACTION_WIDTH },
	fill: { flex: 1 },
	buttonContent: { flex: 1, alignItems: 'center', justifyContent: 'center' }
});
