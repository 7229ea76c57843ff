/*
 * Lets the user choose between toasts and dialogs. The labels are translated here for ChoiceRow,
 * while the plain values go in and out through the props.
 */
import { ChoiceRow } from '@/containers/ChoiceRow';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The first entry is also the fallback for an unknown value, so the order matters.
 */
const OPTIONS = [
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
	// A value such as "OTHER" shows as TOAST. The caller isn't told, so its own value stays until
	// the user picks one.
	const selected = OPTIONS.find(option => option.value === value) ?? OPTIONS[0];
	return (
		<ChoiceRow
			title={title}
			translateTitle={false}
			accessibilityLabel={joinTexts('sentences', title, i18n.t(selected.label))}
			choices={OPTIONS.map(option => ({
				value: option.value,
				label: i18n.t(option.label),
				description: i18n.t(option.description)
			}))}
			value={selected.value}
			valueColor={colors.fontInfo}
			onChange={onChangeValue}
		/>
	);
}
