/*
 * Draws an app's icon either as a plain glyph or as a button that can be pressed. Both ways end in
 * `Icon`, which turns the app's name for the icon into one the font has, picks a theme colour from
 * variant and frame, and puts a tinted square behind a framed glyph. The button adds the state of
 * `useBlockContext`: while the app hasn't answered, a spinner stands in the glyph's place and
 * presses are ignored.
 */
import { StyleSheet, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon, hasIcon, type IconName } from '@/containers/CustomIcon';
import { RectButton } from '@/containers/Touch/RectButton';
import { openLink } from '@/helpers/openLink';
import type { ThemeColors } from '@/theme/colors';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import type { PieceProps } from '@/ui-kit';
import { type IconFields, type KitElement, readIcon, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

/** What apps call by another name than the icon font. */
const ALIASES: Readonly<Partial<Record<string, IconName>>> = {
	'phone-end': 'phone-off',
	microphone: 'mic',
	'microphone-disabled': 'mic-off',
	audio: 'volume',
	'audio-disabled': 'volume-off'
};

export function resolveIconName(name = ''): IconName {
	if (hasIcon(name)) return name;
	// Names come from apps, so `hasOwn` keeps one like 'constructor' from finding what every
	// object inherits. 'microphone' becomes 'mic'; a name known neither to the font nor here ends
	// as 'info', so there is always something to draw.
	return (Object.hasOwn(ALIASES, name) && ALIASES[name]) || 'info';
}

function colorOf({ variant, framed }: IconFields, colors: ThemeColors): string {
	switch (variant) {
		case 'danger':
			// Only danger has another colour inside a frame; the other variants look the same with
			// and without one.
			return framed ? colors.statusFontDanger : colors.fontDanger;
		case 'secondary':
			return colors.fontSecondaryInfo;
		case 'warning':
			return colors.statusFontWarning;
		default:
			return colors.fontDefault;
	}
}

export function Icon({ element }: { element: IconFields }) {
	const { colors } = useTheme();
	const glyph = <CustomIcon name={resolveIconName(element.icon)} size={20} color={colorOf(element, colors)} />;
	return element.framed ? <View style={[styles.frame, { backgroundColor: colors.surfaceTint }]}>{glyph}</View> : glyph;
}

export const IconElement = ({ piece }: PieceProps<KitElement>) => {
	const { icon, variant, framed } = piece;
	// `Icon` takes a name only, so an `icon` that isn't a string is dropped here and the fallback
	// of `resolveIconName` applies.
	return <Icon element={{ icon: typeof icon === 'string' ? icon : undefined, variant, framed }} />;
};

export function IconButton({ piece, context }: PieceProps<KitElement>) {
	const { colors, theme } = useTheme();
	const [{ loading }, handle] = useBlockContext(piece, context);
	const { url, value, label } = piece;
	// An icon that can't be read leaves an empty object, so the button still draws, in the default
	// colour and without a frame.
	const icon = readIcon(piece.icon) ?? {};

	function press(): void {
		void handle({ value, isPress: true });
		if (url) void openLink(url, theme);
	}
	return (
		<RectButton
			onPress={press}
			enabled={!loading}
			hitSlop={BUTTON_HIT_SLOP}
			rippleColor={colors.surfaceNeutral}
			accessibilityRole={url ? 'link' : 'button'}
			accessibilityLabel={textParser([label]) || icon.icon || 'icon button'}
			style={[styles.button, { borderColor: colors.strokeLight, backgroundColor: colors.surfaceLight }]}
		>
			{loading ? <VQActivityIndicator size='small' style={styles.spinner} /> : <Icon element={icon} />}
		</RectButton>
	);
}

const styles = StyleSheet.create({
	frame: { width: 28, height: 28, borderRadius: 4, alignItems: 'center', justifyContent: 'center' },
	button: { width: 32, height: 32, borderWidth: 1, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
	spinner: { padding: 0 }
});
