import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { ACTION_WIDTH, LONG_SWIPE } from '@/containers/swipeDistances';
import { useLongSwipeJump } from '@/containers/useLongSwipeJump';
import i18n, { type MessageKey } from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';

interface SwipeActionsProps {
	/** The row's offset. */
	shift: SharedValue<number>;
	width: number;
	height: number;
	isRead: boolean;
	isFavorite: boolean;
	onRead: () => void;
	onFavorite: () => void;
	onHide: () => void;
}

/**
 * The buttons on both sides of a row, which follow it into view. The keyboard and the screen reader pass them by: they
 * have the same actions behind a long press.
 */
export function SwipeActions({ shift, width, height, isRead, isFavorite, ...press }: SwipeActionsProps) {
	const { colors } = useTheme();
	const followsRow = useAnimatedStyle(() => ({ transform: [{ translateX: shift.value }] }));
	const followsHiding = useHideMotion(shift);
	return (
		<>
			<Animated.View
				aria-hidden
				style={[
					styles.panel,
					styles.before,
					{ width: 2 * width, end: width, backgroundColor: colors.badgeBackgroundLevel2 },
					followsRow
				]}
			>
				<ActionButton
					icon={isRead ? 'flag' : 'check'}
					label={isRead ? 'Mark_unread' : 'Mark_read'}
					height={height}
					onPress={press.onRead}
				/>
			</Animated.View>
			<Animated.View
				aria-hidden
				style={[styles.panel, { width, start: width, backgroundColor: colors.statusFontWarning }, followsRow]}
			>
				<ActionButton
					icon={isFavorite ? 'star-filled' : 'star'}
					label={isFavorite ? 'Unfavorite' : 'Favorite'}
					height={height}
					onPress={press.onFavorite}
				/>
			</Animated.View>
			<Animated.View
				aria-hidden
				style={[
					styles.panel,
					{ width: 2 * width, start: width, backgroundColor: colors.buttonBackgroundSecondaryPress },
					followsHiding
				]}
			>
				<ActionButton icon='unread-on-top-disabled' label='Hide' height={height} onPress={press.onHide} />
			</Animated.View>
		</>
	);
}

/**
 * The button for hiding stands beyond the one for favourites. It lags behind a row that comes near a long swipe, and
 * jumps over the other button once the row may be let go.
 */
function useHideMotion(shift: SharedValue<number>) {
	const towardsStart = isLayoutRTL() ? 1 : -1;
	const jump = useLongSwipeJump({ shift, side: towardsStart });
	return useAnimatedStyle(() => {
		const distance = shift.value * towardsStart;
		const bothShown = 2 * ACTION_WIDTH;
		const isNearLongSwipe = distance >= bothShown && distance < LONG_SWIPE;
		const followed = isNearLongSwipe
			? ACTION_WIDTH + (0.1 * distance * (distance - bothShown)) / (LONG_SWIPE - bothShown)
			: distance - ACTION_WIDTH;
		return { transform: [{ translateX: (followed + jump.value) * towardsStart }] };
	});
}

interface ActionButtonProps {
	icon: IconName;
	/** A message key. */
	label: MessageKey;
	height: number;
	onPress: () => void;
}

function ActionButton({ icon, label, height, onPress }: ActionButtonProps) {
	const { colors } = useTheme();
	const { rowHeight } = useResponsiveLayout();
	return (
		<Pressable tabIndex={-1} accessibilityLabel={i18n.t(label)} onPress={onPress} style={[styles.button, { height }]}>
			<CustomIcon name={icon} size={height < rowHeight ? 24 : 28} color={colors.fontWhite} />
		</Pressable>
	);
}

const styles = StyleSheet.create({
	panel: { position: 'absolute', top: 0, bottom: 0, flexDirection: 'row' },
	/** Its button is at the end that touches the row. */
	before: { justifyContent: 'flex-end' },
	button: { width: ACTION_WIDTH, alignItems: 'center', justifyContent: 'center' }
});
