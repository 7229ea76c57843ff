import { HeaderBackButton as LibraryBackButton } from '@react-navigation/elements';
import { type ComponentProps, memo } from 'react';
import i18n from '@/i18n';
import { backArrow } from '@/platform/navigation/backArrow';
import { useTheme } from '@/theme/ThemeContext';

/** The navigation library's button in our colours; what the caller gives wins. */
export const HeaderBackButton = memo((props: ComponentProps<typeof LibraryBackButton>) => {
	const { colors } = useTheme();
	return (
		<LibraryBackButton
			accessibilityLabel={i18n.t('Back')}
			tintColor={colors.fontDefault}
			backImage={backArrow}
			// On Android it would be larger than the header. The finger has room beside it in any case.
			style={{ marginHorizontal: 0, marginStart: -3, minWidth: 0, minHeight: 0 }}
			testID='header-back'
			{...props}
		/>
	);
});
HeaderBackButton.displayName = 'HeaderBackButton';
