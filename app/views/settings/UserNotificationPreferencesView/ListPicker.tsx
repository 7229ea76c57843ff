import { StyleSheet, Text } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import * as List from '@/containers/List';
import i18n, { type MessageKey } from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { Choices } from '../Choices';
import { type NotificationPreference, type NotificationPreferences, OPTIONS } from './options';

interface ListPickerProps {
	preference: NotificationPreference;
	/** One that is no option shows nothing; none at all shows the first. */
	value: string | undefined;
	title: MessageKey;
	testID: string;
	onChangeValue: (change: NotificationPreferences) => void;
}

export function ListPicker({ preference, value, title, testID, onChangeValue }: ListPickerProps) {
	const { colors } = useTheme();
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const options = OPTIONS[preference];
	const selected = value ? options.find(option => option.value === value) : options[0];
	const shown = selected && i18n.t(selected.title);

	const choose = (next: string) => {
		hideActionSheet();
		onChangeValue({ [preference]: next });
	};
	const open = () =>
		showActionSheet({
			children: (
				<Choices
					options={options}
					selected={selected?.value}
					onChoose={choose}
					testID={`notification-preferences-${preference}`}
				/>
			)
		});

	return (
		<List.Item
			title={title}
			onPress={open}
			right={() => <Text style={[styles.value, { color: colors.fontHint }]}>{shown}</Text>}
			additionalAccessibilityLabel={shown}
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({ value: { ...sharedStyles.textRegular, fontSize: 16 } });
