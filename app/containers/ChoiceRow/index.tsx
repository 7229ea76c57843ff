import { StyleSheet, Text } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import * as List from '@/containers/List';
import { Radio } from '@/containers/Radio';
import i18n, { type MessageKey } from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export interface Choice<Value> {
	readonly value: Value;
	/** Comes translated, and differs from those of the other choices. */
	readonly label: string;
}

interface ChoiceRowProps<Value> {
	title: MessageKey;
	choices: readonly Choice<Value>[];
	/** One that is none of the choices shows nothing. */
	value: Value;
	onChange: (value: Value) => void;
	testID?: string;
}

/** A row with one of a few values, which open in a sheet. */
export function ChoiceRow<Value extends string | number>(props: ChoiceRowProps<Value>) {
	const { title, choices, value, onChange, testID } = props;
	const { colors } = useTheme();
	const chosen = choices.find(choice => choice.value === value)?.label ?? '';

	const open = () =>
		showActionSheetRef({
			options: choices.map(choice => ({
				title: choice.label,
				onPress: () => onChange(choice.value),
				right: () => <Radio check={choice.value === value} />,
				accessibilityLabel: `${choice.label} ${i18n.t(choice.value === value ? 'Selected' : 'Unselected')}`,
				testID: testID && `${testID}-${choice.value}`
			}))
		});

	return (
		<List.Item
			title={title}
			onPress={open}
			additionalAccessibilityLabel={chosen}
			right={() => <Text style={[styles.chosen, { color: colors.fontHint }]}>{chosen}</Text>}
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({ chosen: { ...sharedStyles.textRegular, fontSize: 16 } });
