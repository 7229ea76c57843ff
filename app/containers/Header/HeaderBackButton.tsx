import { HeaderBackButton as LibraryBackButton } from '@react-navigation/elements';
import type { ComponentProps } from 'react';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';

/** The navigation library's button in our colours; what the caller gives wins. */
export function HeaderBackButton(props: ComponentProps<typeof LibraryBackButton>) {
	const { colors } = useTheme();
	return (
		<LibraryBackButton
			accessibilityLabel={i18n.t('Back')}
			tintColor={colors.fontDefault}
			style={{ marginHorizontal: 0, marginStart: -3 }}
			testID='header-back'
			{...props}
		/>
	);
}
