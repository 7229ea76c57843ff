import { ChoiceRow } from '@/containers/ChoiceRow';
import i18n, { type MessageKey } from '@/i18n';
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
	return (
		<ChoiceRow<string>
			title={title}
			choices={options.map(option => ({ value: option.value, label: i18n.t(option.title) }))}
			value={value || options[0].value}
			onChange={chosen => onChangeValue({ [preference]: chosen })}
			testID={testID}
			choiceTestID={`notification-preferences-${preference}`}
		/>
	);
}
