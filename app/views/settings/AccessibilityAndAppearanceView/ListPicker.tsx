import { StyleSheet, Text } from 'react-native';
import { type ActionSheetItem, useActionSheet } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const options = [
	{ value: 'TOAST', label: 'A11y_appearance_toasts', description: 'A11y_appearance_toast_dismissed_automatically' },
	{ value: 'DIALOG', label: 'A11y_appearance_dialogs', description: 'A11y_appearance_dialog_require_manual_dismissal' }
] as const;

interface ListPickerProps {
	/** Translated. */
	title: string;
	value: string;
	onChangeValue: (value: string) => void;
}

/** Whether short notices go by themselves or wait for the user. */
export function ListPicker({ title, value, onChangeValue }: ListPickerProps) {
	const { colors } = useTheme();
	const { showActionSheet } = useActionSheet();
	const selected = options.find(option => option.value === value) ?? options[0];
	const shown = i18n.t(selected.label);

	const toItem = (option: (typeof options)[number]): ActionSheetItem => {
		const isSelected = option === selected;
		const texts = [option.label, option.description, isSelected ? 'Checked' : 'Unchecked'] as const;
		return {
			title: i18n.t(option.label),
			subtitle: i18n.t(option.description),
			accessibilityLabel: texts.map(text => i18n.t(text)).join('. '),
			right: () => (isSelected ? <CustomIcon name='check' size={20} color={colors.strokeHighlight} /> : null),
			onPress: () => onChangeValue(option.value)
		};
	};
	return (
		<List.Item
			title={title}
			translateTitle={false}
			right={() => <Text style={[styles.value, { color: colors.fontInfo }]}>{shown}</Text>}
			accessibilityLabel={`${title}. ${shown}`}
			onPress={() => showActionSheet({ options: options.map(toItem) })}
		/>
	);
}

const styles = StyleSheet.create({ value: { ...sharedStyles.textRegular, fontSize: 16 } });
