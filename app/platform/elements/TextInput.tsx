export { BaseTextInput as TextInput, type TextInputProps } from './BaseTextInput';
