/*
 * The bar below the emoji pages, with a search button at its start and a backspace button at its
 * end. It changes no text itself: both presses go to the callbacks, which the picker turns into
 * events for whoever opened it.
 */
import { StyleSheet, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import i18n, { type MessageKey } from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { EMOJI_BUTTON_SIZE } from './sizes';

interface FooterProps {
	onSearchPressed: () => void;
	onBackspacePressed: () => void;
}

export function Footer({ onSearchPressed, onBackspacePressed }: FooterProps) {
	const { colors } = useTheme();
	return (
		<View style={[styles.footer, { borderTopColor: colors.strokeExtraLight }]}>
			<FooterButton icon='search' label='Search_emoji' onPress={onSearchPressed} />
			<FooterButton icon='backspace' label='Delete' onPress={onBackspacePressed} />
		</View>
	);
}

/**
 * The icon's name is also part of the testID, so 'search' becomes emoji-picker-search, and another
 * icon changes what tests look for. The label is a message key, translated here in each render,
 * and is the only name a screen reader gets for the picture.
 */
function FooterButton({ icon, label, onPress }: { icon: IconName; label: MessageKey; onPress: () => void }) {
	const { colors } = useTheme();
	return (
		<Pressable
			onPress={onPress}
			android_ripple={{ color: colors.surfaceNeutral }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t(label)}
			testID={`emoji-picker-${icon}`}
			style={({ pressed }) => [styles.button, pressed && { backgroundColor: colors.surfaceNeutral }]}
		>
			<CustomIcon name={icon} size={24} />
		</Pressable>
	);
}

const styles = StyleSheet.create({
	footer: {
		height: EMOJI_BUTTON_SIZE,
		flexDirection: 'row',
		justifyContent: 'space-between',
		borderTopWidth: hairlineWidth
	},
	button: {
		width: EMOJI_BUTTON_SIZE,
		height: EMOJI_BUTTON_SIZE,
		alignItems: 'center',
		justifyContent: 'center',
		borderRadius: 4
	}
});
