import i18n from '@/i18n';
import { SheetChoice } from '../SheetChoice';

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
	// Whatever else is stored keeps media from being fetched.
	const selected = options.find(option => option.value === value) ?? options[2];
	return (
		<SheetChoice
			title={title}
			translateTitle={false}
			shown={i18n.t(selected.value === 'never' ? 'Off' : selected.title)}
			testID={testID}
			choices={{ options, selected: selected.value, onChoose: onChangeValue, testID }}
		/>
	);
}
