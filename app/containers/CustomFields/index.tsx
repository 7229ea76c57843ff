import type { RefObject } from 'react';
import { type TextInput as PlatformTextInput, StyleSheet, View } from 'react-native';
import { FormTextInput } from '@/containers/TextInput';
import { moveFocus } from '@/platform/input/moveFocus';
import { type CustomFieldValues, useParsedCustomFields } from './definitions';
import { PickerField } from './PickerField';

export {
	type CustomFieldDefinitions,
	type CustomFieldValues,
	getCustomFields,
	useParsedCustomFields
} from './definitions';

/** By the name of the field: each text field puts itself here, so that the form can move the focus to it. */
export type CustomFieldInputs = Map<string, PlatformTextInput>;

interface CustomFieldsProps {
	/** The workspace's setting as it stands. */
	Accounts_CustomFields: string | undefined;
	customFields: CustomFieldValues;
	/** Gets all values, the changed one among them. */
	onCustomFieldChange: (values: CustomFieldValues) => void;
	customFieldsRef: RefObject<CustomFieldInputs>;
	/** The return key was pressed in the last field. A choice sends nothing: who has chosen may still look it over. */
	onSubmit?: () => void;
}

/** One input for each field that the workspace has defined. */
export function CustomFields(props: CustomFieldsProps) {
	const { Accounts_CustomFields, customFields, onCustomFieldChange, customFieldsRef, onSubmit } = props;
	const { parsedCustomFields } = useParsedCustomFields(Accounts_CustomFields);
	if (!parsedCustomFields) return null;

	const names = Object.keys(parsedCustomFields);
	const fieldAfter = (index: number) => customFieldsRef.current.get(names[index + 1] ?? '');

	return (
		<View style={styles.fields}>
			{Object.entries(parsedCustomFields).map(([name, { type, required, maxLength, options = [] }], index) => {
				const change = (value: string) => onCustomFieldChange({ ...customFields, [name]: value });
				const value = customFields[name] ?? '';
				return type === 'select' ? (
					<PickerField
						key={name}
						label={name}
						required={required}
						options={options}
						value={value}
						onChange={change}
						onDone={() => moveFocus(() => fieldAfter(index))}
					/>
				) : (
					<FormTextInput
						key={name}
						inputRef={input => {
							if (input) customFieldsRef.current.set(name, input);
							else customFieldsRef.current.delete(name);
						}}
						label={name}
						required={required}
						maxLength={maxLength}
						value={value}
						onChangeText={change}
						returnKeyType={index === names.length - 1 ? 'send' : 'next'}
						submitBehavior='submit'
						onSubmitEditing={() => (index === names.length - 1 ? onSubmit?.() : fieldAfter(index)?.focus())}
						containerStyle={styles.field}
						testID={`custom-field-${name}`}
					/>
				);
			})}
		</View>
	);
}

const styles = StyleSheet.create({ fields: { gap: 12 }, field: { marginBottom: 0 } });
