/*
 * The arrow button that leads back from a screen. It only reports the press, so the caller does
 * the navigating, and the arrow is mirrored where the layout runs from right to left.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';

interface HeaderBackButtonProps {
	onPress: () => void;
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

/**
 * A style from the caller replaces the default one, margins included, and isn't added to it.
 */
export function HeaderBackButton({ onPress, style = styles.button, testID = 'header-back' }: HeaderBackButtonProps) {
	const { colors } = useTheme();
	return (
		<Pressable
			onPress={onPress}
			wayOut='back'
			hitSlop={16}
			android_ripple={{ color: colors.surfaceSelected, borderless: true, radius: 20 }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Back')}
			testID={testID}
			style={style}
		>
			<CustomIcon name='arrow-back' size={24} style={[styles.arrow, isLayoutRTL() && styles.mirrored]} />
		</Pressable>
	);
}

/**
 * The button's start margin of -3 cancels the arrow's own margin of 3, so the picture begins
 * exactly at the edge where the button is placed.
 */
const styles = StyleSheet.create({
	button: { marginVertical: 3, marginStart: -3 },
	arrow: { margin: 3 },
	mirrored: { transform: [{ scaleX: -1 }] }
});
