/*
 * Offers three fixed choices for one preference and shows the picked one while `onSave` tells
 * whether the workspace has taken it.
 */
import { ChoiceRow } from '@/containers/ChoiceRow';
import i18n, { type MessageKey } from '@/i18n';
import { useChoices } from '@/lib/react/useChoices';

/** The first one stands for a preference that was never set. */
const OPTIONS = [
	{ value: 'default', label: 'Default' },
	{ value: 'always', label: 'Always' },
	{ value: 'never', label: 'Never' }
] as const;

interface ListPickerProps {
	value: string | undefined;
	title: MessageKey;
	testID: string;
	/** Whether the workspace has taken it. */
	onSave: (value: string) => Promise<boolean>;
}

export function ListPicker({ value, title, testID, onSave }: ListPickerProps) {
	// There is a single preference here, so 'value' serves as its fixed key for both reading and
	// choosing.
	const { chosen, choose } = useChoices<'value', string>({ value });
	return (
		<ChoiceRow<string>
			title={title}
			choices={OPTIONS.map(option => ({ ...option, label: i18n.t(option.label) }))}
			value={chosen('value') ?? (value || OPTIONS[0].value)}
			onChange={next => void choose('value', next, () => onSave(next))}
			testID={testID}
		/>
	);
}
