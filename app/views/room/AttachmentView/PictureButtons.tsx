/*
 * Draws the two buttons that lead to the neighbouring pictures, placed over the bottom of the view
 * around them. A missing callback means that there is no neighbour on that side.
 */
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';

interface PictureButtonsProps {
	showPrevious?: () => void;
	showNext?: () => void;
}

/** For those who don't swipe. */
export function PictureButtons({ showPrevious, showNext }: PictureButtonsProps) {
	// With one callback the row stays whole and the other button is disabled, so the buttons keep
	// their places at the first and last picture.
	if (!showPrevious && !showNext) return null;
	return (
		<View style={styles.row}>
			<PictureButton label={i18n.t('Previous_picture')} isForward={false} onPress={showPrevious} />
			<PictureButton label={i18n.t('Next_picture')} isForward onPress={showNext} />
		</View>
	);
}

interface PictureButtonProps {
	label: string;
	isForward: boolean;
	onPress?: () => void;
}

/**
 * The arrow follows the reading direction: forward points right from left to right, and left from
 * right to left.
 */
function PictureButton({ label, isForward, onPress }: PictureButtonProps) {
	const { colors } = useTheme();
	return (
		<Pressable
			accessibilityRole='button'
			accessibilityLabel={label}
			onPress={onPress}
			disabled={!onPress}
			style={[styles.button, { backgroundColor: colors.surfaceNeutral }, !onPress && styles.disabled]}
		>
			<CustomIcon name={isForward !== isLayoutRTL() ? 'chevron-right' : 'chevron-left'} size={24} />
		</Pressable>
	);
}

/**
 * `box-none` lets touches between the buttons through to the picture, while the buttons still take
 * theirs.
 */
const styles = StyleSheet.create({
	row: {
		position: 'absolute',
		bottom: 24,
		alignSelf: 'center',
		flexDirection: 'row',
		gap: 12,
		pointerEvents: 'box-none'
	},
	button: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
	disabled: { opacity: 0.5 }
});
