import { useRef, useState } from 'react';
import { ChoiceRow } from '@/containers/ChoiceRow';
import i18n, { type MessageKey } from '@/i18n';

/** The first one stands for a preference that was never set. */
const OPTIONS = {
	alsoSendThreadToChannel: [
		{ value: 'default', label: 'Default' },
		{ value: 'always', label: 'Always' },
		{ value: 'never', label: 'Never' }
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
	const choices = OPTIONS[preference].map(option => ({ ...option, label: i18n.t(option.label) }));
	const stored = useRef('');
	stored.current = value || OPTIONS[preference][0].value;
	const [selected, setSelected] = useState<string>(stored.current);

	function choose(chosen: string): void {
		// A refusal may come after the user has chosen something else.
		const revert = () => setSelected(now => (now === chosen ? stored.current : now));
		onChangeValue({ [preference]: chosen }, revert);
		setSelected(chosen);
	}
	return <ChoiceRow title={title} choices={choices} value={selected} onChange={choose} testID={testID} />;
}
