import {
	type Control,
	type FieldPath,
	type FieldValues,
	type UseControllerProps,
	useController
} from 'react-hook-form';
import { FormTextInput, type FormTextInputProps } from './FormTextInput';

export interface ControlledFormTextInputProps<Values extends FieldValues> extends FormTextInputProps {
	control: Control<Values>;
	name: FieldPath<Values>;
	rules?: UseControllerProps<Values>['rules'];
}

/** A field that keeps its text in a form. The form's own handlers give way to the caller's. */
export function ControlledFormTextInput<Values extends FieldValues>({
	control,
	name,
	rules,
	...rest
}: ControlledFormTextInputProps<Values>) {
	const { field } = useController({ control, name, rules });
	return <FormTextInput onChangeText={field.onChange} value={field.value} inputRef={field.ref} {...rest} />;
}
