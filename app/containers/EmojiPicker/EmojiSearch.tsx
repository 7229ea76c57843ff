/*
 * A search field for emoji that holds its own text and reports each change to the caller. It does
 * no searching itself, so the caller decides when and how to look for what was typed.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput/FormTextInput';
import i18n from '@/i18n';
import { fieldKeys } from '@/platform/input/suggestionList';

interface EmojiSearchProps extends Pick<FormTextInputProps, 'onBlur'> {
	onChangeText?: (text: string) => void;
	/** The Escape key. A field keeps its keys to itself, so what lies around it doesn't hear of them. */
	onEscape: () => void;
	/** A sheet opens without a keyboard. */
	bottomSheet?: boolean;
}

export function EmojiSearch({ onChangeText, onEscape, onBlur, bottomSheet = false }: EmojiSearchProps) {
	const [text, setText] = useState('');
	// Typing and the clear button both come through here, so the field and the caller can't
	// disagree about the text: clearing reports an empty string like any other change.
	const change = (typed: string) => {
		setText(typed);
		onChangeText?.(typed);
	};
	return (
		<FormTextInput
			value={text}
			onChangeText={change}
			onClearInput={() => change('')}
			onBlur={onBlur}
			{...fieldKeys(key => {
				// Escape alone calls the caller and is answered with true; for other keys the
				// answer is false.
				if (key === 'Escape') onEscape();
				return key === 'Escape';
			})}
			autoFocus={!bottomSheet}
			autoComplete='off'
			textContentType='none'
			returnKeyType='search'
			submitBehavior='blurAndSubmit'
			accessibilityLabel={i18n.t('Search_emoji')}
			placeholder={i18n.t('Search_emoji')}
			iconRight='search'
			containerStyle={styles.block}
			inputStyle={styles.input}
			testID='emoji-searchbar-input'
		/>
	);
}

const styles = StyleSheet.create({ block: { marginBottom: 0 }, input: { minHeight: 32, paddingVertical: 0 } });
