import type { StyleProp, TextProps, TextStyle } from 'react-native';
import { Text } from 'react-native';
import font from '@/theme/fonts/selection.json';
import type { IconName } from './iconNames.generated';

export interface IconSetProps extends Omit<TextProps, 'children' | 'style'> {
	name: IconName;
	size: number;
	color?: string;
	style?: StyleProp<TextStyle>;
}

const glyphs = new Map(font.icons.map(({ properties }) => [properties.name, String.fromCodePoint(properties.code)]));

/** Whether the icon font can draw a name that comes from elsewhere, such as a presence or a server's block. */
export function hasIcon(name: string): name is IconName {
	return glyphs.has(name);
}

/** A glyph of the icon font just as it is asked for. Screens use `CustomIcon`. */
export function IconSet({ name, size, color, style, ...rest }: IconSetProps) {
	return (
		<Text
			// The glyph's character means nothing to a screen reader; only a label makes it worth a stop.
			aria-hidden={!(rest.accessibilityLabel ?? rest['aria-label'])}
			allowFontScaling={false}
			selectable={false}
			{...rest}
			style={[{ fontFamily: 'custom', fontWeight: 'normal', fontStyle: 'normal', fontSize: size, color }, style]}
		>
			{glyphs.get(name)}
		</Text>
	);
}
