/*
 * Draws a form field whose value is picked from a list. A read-only text input supplies the looks,
 * and a touch area laid over it takes the press and opens the options in the action sheet. Nothing
 * is kept here: a choice goes up through `onChange`, then `onDone`, and comes back as `value`.
 */
import { StyleSheet, View } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import { FormTextInput } from '@/containers/TextInput';
import { Touch } from '@/containers/Touch';
import { joinTexts } from '@/i18n/joinTexts';
import { useTheme } from '@/theme/ThemeContext';

interface PickerFieldProps {
	label: string;
	required?: boolean;
	/** Each is both what is shown and what is stored. */
	options: readonly string[];
	value: string;
	onChange: (value: string) => void;
	/** The user has chosen. */
	onDone: () => void;
}

/** Looks like the other fields of a form, and opens its options in a sheet. */
export function PickerField({ label, required, options, value, onChange, onDone }: PickerFieldProps) {
	const { colors } = useTheme();
	const { showActionSheet } = useActionSheet();

	// Repeated options give one row: a, b, a is listed as a and b. The check mark stands by the
	// value held when the sheet was opened.
	const open = () =>
		showActionSheet({
			name: label,
			options: [...new Set(options)].map(option => ({
				title: option,
				onPress: () => {
					onChange(option);
					onDone();
				},
				right: () => (option === value ? <CustomIcon name='check' size={20} color={colors.fontDefault} /> : null)
			}))
		});

	// The input is hidden from screen readers and from the tab order, so the button over it is the
	// only stop. Its label therefore has to carry both name and value.
	return (
		<View>
			<FormTextInput
				label={label}
				required={required}
				value={value}
				editable={false}
				tabIndex={-1}
				aria-hidden
				iconRight='chevron-down'
				containerStyle={styles.field}
			/>
			<Touch
				onPress={open}
				accessibilityRole='button'
				accessibilityLabel={joinTexts('details', label, value)}
				rectButtonStyle={StyleSheet.absoluteFill}
				testID={`custom-field-${label}`}
			/>
		</View>
	);
}

const styles = StyleSheet.create({ field: { marginBottom: 0 } });
