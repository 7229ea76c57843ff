import { useImperativeHandle, useLayoutEffect, useRef } from 'react';
import type { TextInput as SystemTextInput } from 'react-native';
import { BaseTextInput, type TextInputProps } from './BaseTextInput';

export type { TextInputProps };

/**
 * A page's own fields for e-mail and web addresses rewrite what is typed: they drop blanks and encode names with
 * letters beyond ASCII. So these are plain text fields, and only ask for the keyboard.
 */
const KEYBOARDS: Readonly<Record<string, string>> = { 'email-address': 'email', url: 'url' };

export function TextInput({ keyboardType, ref, ...rest }: TextInputProps) {
	const field = useRef<SystemTextInput>(null);
	useImperativeHandle(ref, () => field.current as SystemTextInput);
	const keyboard = keyboardType && KEYBOARDS[keyboardType];

	useLayoutEffect(() => {
		// In a page the component's ref holds the field itself.
		const element: unknown = field.current;
		if (keyboard && element instanceof HTMLElement) element.setAttribute('inputmode', keyboard);
	}, [keyboard]);

	const { multiline, numberOfLines } = rest;
	useLayoutEffect(() => {
		// On a device such a field grows with its text.
		const element: unknown = field.current;
		if (multiline && !numberOfLines && element instanceof HTMLElement) {
			element.style.setProperty('field-sizing', 'content');
		}
	}, [multiline, numberOfLines]);
	return <BaseTextInput {...rest} ref={field} keyboardType={keyboard ? 'default' : keyboardType} />;
}
