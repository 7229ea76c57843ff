/*
 * Wraps the form's switch row so that its name and hint are also read out as one label.
 */
import { SwitchRow } from '@/containers/SwitchRow';
import i18n, { type MessageKey } from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';

/**
 * `label` and `hint` are message keys, not finished texts; the label for screen readers is
 * translated here.
 */
interface SwitchItemProps {
	id: string;
	label: MessageKey;
	hint: MessageKey;
	value: boolean;
	onValueChange: (value: boolean) => void;
	disabled?: boolean;
}

/** A switch with its name, and what it means for the room. */
export function SwitchItem({ id, label, hint, value, onValueChange, disabled }: SwitchItemProps) {
	// Id `type` gives `create-channel-type` for the switch and `create-channel-type-hint` for its
	// hint.
	const testID = `create-channel-${id}`;
	return (
		<SwitchRow
			inForm
			title={label}
			subtitle={hint}
			accessibilityLabel={joinTexts('details', i18n.t(label), i18n.t(hint))}
			value={value}
			onChange={onValueChange}
			disabled={disabled}
			switchTestID={testID}
			subtitleTestID={`${testID}-hint`}
		/>
	);
}
