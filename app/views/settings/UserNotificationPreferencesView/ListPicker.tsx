import i18n, { type MessageKey } from '@/i18n';
import { SheetChoice } from '../SheetChoice';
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
	const options = OPTIONS[preference];
	const selected = value ? options.find(option => option.value === value) : options[0];
	return (
		<SheetChoice
			title={title}
			shown={selected && i18n.t(selected.title)}
			testID={testID}
			choices={{
				options,
				selected: selected?.value,
				onChoose: chosen => onChangeValue({ [preference]: chosen }),
				testID: `notification-preferences-${preference}`
			}}
		/>
	);
}
