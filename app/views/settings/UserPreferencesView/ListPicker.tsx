import { useRef, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import i18n, { type MessageKey } from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const OPTIONS = {
	alsoSendThreadToChannel: [
		{ label: 'Default', value: 'default' },
		{ label: 'Always', value: 'always' },
		{ label: 'Never', value: 'never' }
	]
} as const;

type Preference = keyof typeof OPTIONS;

interface ListPickerProps {
	preference: Preference;
	/** Of the first showing. From then on the row keeps the choice itself. */
	value: string | undefined;
	title: MessageKey;
	testID: string;
	/** `revert` shows again what was chosen before. */
	onChangeValue: (change: { readonly [Name in Preference]?: string }, revert: () => void) => void;
}

export function ListPicker({ preference, value, title, testID, onChangeValue }: ListPickerProps) {
	const { colors } = useTheme();
	const { showActionSheet } = useActionSheet();
	const options = OPTIONS[preference];
	const stored = value ? options.find(option => option.value === value) : options[0];
	const latestStored = useRef(stored);
	latestStored.current = stored;
	const [selected, setSelected] = useState<(typeof options)[number] | undefined>(stored);
	const shown = selected && i18n.t(selected.label);

	const open = () =>
		showActionSheet({
			options: options.map(option => ({
				title: i18n.t(option.label),
				accessibilityLabel: `${i18n.t(option.label)}. ${i18n.t(option === selected ? 'Selected' : 'Unselected')}`,
				right: () =>
					option === selected ? <CustomIcon name='check' size={20} color={colors.strokeHighlight} /> : null,
				onPress: () => {
					// A refusal may come after the user has chosen something else.
					const revert = () => setSelected(now => (now === option ? latestStored.current : now));
					onChangeValue({ [preference]: option.value }, revert);
					setSelected(option);
				},
				testID: `${testID}-${option.value}`
			}))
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
