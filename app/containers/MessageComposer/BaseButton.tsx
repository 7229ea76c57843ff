import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import i18n, { type MessageKey } from '@/i18n';
import { focusForScreenReader } from '@/platform/accessibility';
import { Pressable } from '@/platform/elements/Pressable';
import { isKeyboardInUse } from '@/platform/input/externalKeyboard';
import { keepsFocus } from '@/platform/input/keepFocus';
import { isFocusFree } from '@/platform/input/pageFocus';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageComposerApi } from './composerStore';

export const hitSlop = { top: 10, right: 10, bottom: 10, left: 10 };

const SIZE = 24;

interface BaseButtonProps {
	accessibilityLabel: MessageKey;
	icon: IconName;
	color?: string;
	/** The icon points in the reading direction, so it is mirrored where people read from right to left. */
	isDirected?: boolean;
	testID?: string;
	/** It comes in the place of others when one of them is pressed, which may have had the focus. */
	takesOver?: boolean;
	onPress: () => void;
}

/** What every button of the composer is made of. A press leaves the focus in the input. */
export function BaseButton({
	accessibilityLabel,
	icon,
	color,
	isDirected = false,
	testID,
	takesOver = false,
	onPress
}: BaseButtonProps) {
	const button = useRef<View>(null);
	useEffect(() => {
		if (takesOver && isKeyboardInUse() && isFocusFree()) focusForScreenReader(button.current);
	}, [takesOver]);
	const { colors } = useTheme();
	const { fontScale } = useWindowMetrics();
	const { setFocused } = useMessageComposerApi();
	const side = SIZE * fontScale;
	return (
		<Pressable
			{...keepsFocus}
			ref={button}
			onPress={onPress}
			onFocus={() => setFocused(true)}
			hitSlop={hitSlop}
			android_ripple={{ color: colors.surfaceSelected, borderless: true }}
			accessibilityRole='button'
			accessibilityLabel={i18n.t(accessibilityLabel)}
			testID={testID}
			style={[styles.button, { width: side, height: side }]}
		>
			<CustomIcon name={icon} size={SIZE} color={color} style={isDirected && isLayoutRTL() && styles.mirrored} />
		</Pressable>
	);
}

export const Gap = () => <View style={styles.gap} />;

const styles = StyleSheet.create({
	button: { alignItems: 'center', justifyContent: 'center' },
	mirrored: { transform: [{ scaleX: -1 }] },
	gap: { width: 12 }
});
