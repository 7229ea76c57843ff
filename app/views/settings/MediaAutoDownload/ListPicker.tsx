import { ChoiceRow } from '@/containers/ChoiceRow';
import i18n, { type MessageKey } from '@/i18n';

const options = [
	{ title: 'Wi_Fi_and_mobile_data', value: 'wifi_mobile_data' },
	{ title: 'Wi_Fi', value: 'wifi' },
	{ title: 'Never', value: 'never' }
] as const;

interface ListPickerProps {
	value: string;
	title: MessageKey;
	onChangeValue: (value: string) => void;
	testID: string;
}

/** A row that says when one kind of media is fetched, and lets the user choose. */
export function ListPicker({ value, title, onChangeValue, testID }: ListPickerProps) {
	// Whatever else is stored keeps media from being fetched.
	const selected = options.find(option => option.value === value) ?? options[2];
	return (
		<ChoiceRow<string>
			title={title}
			choices={options.map(option => ({ value: option.value, label: i18n.t(option.title) }))}
			value={selected.value}
			shown={i18n.t(selected.value === 'never' ? 'Off' : selected.title)}
			onChange={onChangeValue}
			testID={testID}
		/>
	);
}
