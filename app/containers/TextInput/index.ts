export { ControlledFormTextInput, type ControlledFormTextInputProps } from './ControlledFormTextInput';
export { FormTextInput, type FormTextInputProps } from './FormTextInput';
export { TextInput, type TextInputProps } from './TextInput';
