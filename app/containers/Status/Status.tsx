/*
 * Draws a presence as a coloured icon in the middle of a square box. The status picks both the
 * colour and the glyph, each with a fallback, so an unfamiliar status still gives a dot. The box
 * keeps its size even when no icon is drawn, so text beside it doesn't jump once the presence is
 * known.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { CustomIcon, type CustomIconProps, hasIcon, type IconName } from '@/containers/CustomIcon';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';
import { useUserStatusColor } from '@/theme/useUserStatusColor';

export interface StatusProps extends Omit<Partial<CustomIconProps>, 'name' | 'color' | 'style'> {
	status?: string;
	style?: StyleProp<TextStyle>;
}

/** The coloured dot of a presence. While it is unknown its place stays empty. */
export const Status = memo(({ status = 'offline', size = 32, style, ...rest }: StatusProps) => {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const color = useUserStatusColor(status) ?? colors.fontHint;
	const glyph = `status-${status}`;
	// A status without an icon of its own shows the offline glyph.
	const name: IconName = hasIcon(glyph) ? glyph : 'status-offline';
	// The box follows the font scale, the icon gets the plain size: 32 at a scale of 1.5 makes a
	// box of 48.
	const edge = size * fontScale;
	return (
		<View style={[styles.box, { width: edge, height: edge }, style]}>
			{status !== 'loading' && <CustomIcon {...rest} name={name} size={size} color={color} />}
		</View>
	);
});
Status.displayName = 'Status';

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center' } });
