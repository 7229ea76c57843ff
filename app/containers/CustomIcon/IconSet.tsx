import { type AccessibilityProps, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Words } from '@/platform/elements/Words';
import font from '@/theme/fonts/selection.json';
import { ink } from '@/theme/ink';
import type { IconName } from './iconNames.generated';

export interface IconSetProps extends AccessibilityProps {
	name: IconName;
	size: number;
	color?: string;
	style?: StyleProp<TextStyle>;
	testID?: string;
}

const glyphs = new Map(font.icons.map(({ properties }) => [properties.name, String.fromCodePoint(properties.code)]));

/** Whether the icon font can draw a name that comes from elsewhere, such as a presence or a server's block. */
export function hasIcon(name: string): name is IconName {
	return glyphs.has(name);
}

/** A glyph of the icon font just as it is asked for. Screens use `CustomIcon`. */
export function IconSet({ name, size, color, style, ...rest }: IconSetProps) {
	return (
		<Words
			// The glyph's character means nothing to a screen reader; only a label makes it worth a stop.
			aria-hidden={!(rest.accessibilityLabel ?? rest['aria-label'])}
			allowFontScaling={false}
			selectable={false}
			{...rest}
			style={[styles.glyph, { fontSize: size }, !!color && ink(color), style]}
		>
			{glyphs.get(name)}
		</Words>
	);
}

const styles = StyleSheet.create({ glyph: { fontFamily: 'custom', fontWeight: 'normal', fontStyle: 'normal' } });
