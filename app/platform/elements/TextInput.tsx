import type { Ref } from 'react';
import { type TextInputProps as SystemProps, TextInput as SystemTextInput } from 'react-native';

export interface TextInputProps extends SystemProps {
	ref?: Ref<SystemTextInput>;
}

export const TextInput = SystemTextInput;
