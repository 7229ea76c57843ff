import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import type { TranslatedTitle } from '@/containers/List/translated';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useTheme } from '@/theme/ThemeContext';

export interface Choice<Value> {
	readonly value: Value;
	/** Comes translated, and differs from those of the other choices. */
	readonly label: string;
	/** Comes translated. */
	readonly description?: string;
}

type ChoiceRowProps<Value> = TranslatedTitle &
	Pick<List.ValueProps, 'valueColor' | 'accessibilityLabel' | 'testID'> & {
		choices: readonly Choice<Value>[];
		/** One that is none of the choices shows nothing. */
		value: Value | undefined;
		/** What the row says of the choice, where that isn't its label. */
		shown?: string;
		/** Of the choices, before the value of each; by default the row's own. */
		choiceTestID?: string;
		onChange: (value: Value) => void;
	};

/** A row with one of a few values, which open in a sheet. */
export function ChoiceRow<Value extends string | number>(props: ChoiceRowProps<Value>) {
	const { choices, value, shown, onChange, choiceTestID = props.testID, ...row } = props;
	const { colors } = useTheme();

	const toItem = ({ value: offered, label, description }: Choice<Value>): ActionSheetItem => {
		const isChosen = offered === value;
		return {
			title: label,
			subtitle: description,
			accessibilityLabel: joinTexts('sentences', label, description, i18n.t(isChosen ? 'Checked' : 'Unchecked')),
			right: () => (isChosen ? <CustomIcon name='check' size={20} color={colors.strokeHighlight} /> : null),
			onPress: () => onChange(offered),
			testID: choiceTestID && `${choiceTestID}-${offered}`
		};
	};
	return (
		<List.Value
			{...row}
			value={shown ?? choices.find(choice => choice.value === value)?.label}
			onPress={() =>
				showActionSheetRef({
					name: i18n.t(row.title, { defaultValue: row.title }),
					options: choices.map(toItem)
				})
			}
		/>
	);
}
