/*
 * Turns a list row into a radio button by filling in its right side, role and checked state from
 * `isSelected`. It keeps no state, so the caller decides which row of a group is selected.
 */
import { memo } from 'react';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { ListIcon } from './ListIcon';
import { ListItem, type ListItemOptions, type ListItemTexts } from './ListItem';

type ListRadioProps = ListItemTexts & RadioOptions;

/**
 * The options left out are those the radio sets itself.
 */
interface RadioOptions
	extends Omit<ListItemOptions, 'right' | 'additionalAccessibilityLabel' | 'accessibilityRole' | 'checked'> {
	isSelected: boolean;
	/** What the row stands for. The row itself has no use for it. */
	value?: unknown;
}

/**
 * `value` is taken out here so that it isn't handed on to the row.
 */
export const ListRadio = memo(({ isSelected, value: _, ...rest }: ListRadioProps) => {
	const { colors } = useTheme();
	return (
		<ListItem
			{...rest}
			right={() => (
				<ListIcon
					name={isSelected ? 'radio-checked' : 'radio-unchecked'}
					color={isSelected ? colors.badgeBackgroundLevel2 : colors.fontAnnotation}
				/>
			)}
			additionalAccessibilityLabel={i18n.t(isSelected ? 'Selected' : 'Unselected')}
			accessibilityRole='radio'
			checked={isSelected}
		/>
	);
});
ListRadio.displayName = 'ListRadio';
