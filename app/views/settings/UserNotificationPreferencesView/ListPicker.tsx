/*
 * Shows one notification preference as a row of choices and hands the picked value up together
 * with the preference's name, so one handler can serve several pickers.
 */
import { ChoiceRow } from '@/containers/ChoiceRow';
import * as List from '@/containers/List';
import i18n from '@/i18n';
import { type NotificationPreference, OPTIONS } from './options';

interface ListPickerProps {
	preference: NotificationPreference;
	/** One that is no option shows nothing; none at all shows the first. */
	value: string | undefined;
	testID: string;
	onChangeValue: (preference: NotificationPreference, value: string) => void;
}

export function ListPicker({ preference, value, testID, onChangeValue }: ListPickerProps) {
	// The fallback below is the first option of this preference: 'default' for the alerts, but
	// 'mentions' for e-mail.
	const options = OPTIONS[preference];
	return (
		<>
			<ChoiceRow<string>
				title='Alert'
				choices={options.map(option => ({ value: option.value, label: i18n.t(option.title) }))}
				value={value || options[0].value}
				onChange={chosen => onChangeValue(preference, chosen)}
				testID={testID}
				choiceTestID={`notification-preferences-${preference}`}
			/>
			<List.Separator />
		</>
	);
}
