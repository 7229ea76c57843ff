import type { Ref } from 'react';
import { type TextInputProps as SystemProps, TextInput as SystemTextInput } from 'react-native';
import { forgetLastPress } from '../input/firstMoment';

export interface TextInputProps extends SystemProps {
	ref?: Ref<SystemTextInput>;
}

/** What fields have in common on devices and in browsers. */
export function BaseTextInput({ onChange, ...rest }: TextInputProps) {
	return (
		<SystemTextInput
			{...rest}
			onChange={event => {
				forgetLastPress();
				onChange?.(event);
			}}
		/>
	);
}
