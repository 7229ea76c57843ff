import { memo } from 'react';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';
import { IconSet, type IconSetProps } from './IconSet';

export { hasIcon } from './IconSet';
export type { IconName } from './iconNames.generated';
export type CustomIconProps = IconSetProps;

/** A pictogram. `size` holds for the usual text size; the icon grows with the user's, up to the app's limit. */
export const CustomIcon = memo(({ size, color, style, ...rest }: CustomIconProps) => {
	const { colors } = useTheme();
	const { fontScaleLimited } = useResponsiveLayout();
	const scaledSize = size * fontScaleLimited;
	return (
		<IconSet
			{...rest}
			size={scaledSize}
			color={color ?? colors.fontDefault}
			style={[{ lineHeight: scaledSize }, style]}
		/>
	);
});
CustomIcon.displayName = 'CustomIcon';
