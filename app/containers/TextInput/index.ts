export { ControlledFormTextInput, type ControlledFormTextInputProps } from './ControlledFormTextInput';
export { FormTextInput, type FormTextInputProps } from './FormTextInput';
export { focusField } from './focusField';
export { TextInput, type TextInputProps } from './TextInput';
