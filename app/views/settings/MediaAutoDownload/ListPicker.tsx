import { StyleSheet, Text } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import * as List from '@/containers/List';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { Choices } from '../Choices';

const options = [
	{ title: 'Wi_Fi_and_mobile_data', value: 'wifi_mobile_data' },
	{ title: 'Wi_Fi', value: 'wifi' },
	{ title: 'Never', value: 'never' }
] as const;

interface ListPickerProps {
	value: string;
	/** Shown as it is. */
	title: string;
	onChangeValue: (value: string) => void;
	testID: string;
}

/** A row that says when one kind of media is fetched, and lets the user choose. */
export function ListPicker({ value, title, onChangeValue, testID }: ListPickerProps) {
	const { colors } = useTheme();
	const { showActionSheet, hideActionSheet } = useActionSheet();
	// Whatever else is stored keeps media from being fetched.
	const selected = options.find(option => option.value === value) ?? options[2];
	const shown = i18n.t(selected.value === 'never' ? 'Off' : selected.title);

	const choose = (next: string) => {
		hideActionSheet();
		onChangeValue(next);
	};
	const showOptions = () =>
		showActionSheet({
			children: <Choices options={options} selected={selected.value} onChoose={choose} testID={testID} />
		});

	return (
		<List.Item
			title={title}
			translateTitle={false}
			right={() => <Text style={[styles.value, { color: colors.fontHint }]}>{shown}</Text>}
			additionalAccessibilityLabel={shown}
			onPress={showOptions}
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({ value: { ...sharedStyles.textRegular, fontSize: 16 } });
