/*
 * Wraps the form's text input as a search field whose text lives in local state. Typing and
 * clearing go through the same function, which updates the field and tells the caller.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';

interface SearchBoxProps extends Pick<FormTextInputProps, 'onSubmitEditing' | 'testID'> {
	/**
	 * Gets every new text, and an empty string when the field is cleared. The caller can't set the
	 * text from outside.
	 */
	onChangeText: (text: string) => void;
}

/** The search field above a list. It keeps its own text. */
export function SearchBox({ onChangeText, onSubmitEditing, testID }: SearchBoxProps) {
	const { colors } = useTheme();
	const [text, setText] = useState('');
	const change = (newText: string) => {
		setText(newText);
		onChangeText(newText);
	};
	return (
		<View testID='searchbox' style={{ backgroundColor: colors.surfaceRoom }}>
			<FormTextInput
				placeholder={i18n.t('Search')}
				returnKeyType='search'
				submitBehavior='blurAndSubmit'
				iconRight='search'
				containerStyle={styles.field}
				value={text}
				onChangeText={change}
				onClearInput={() => change('')}
				onSubmitEditing={onSubmitEditing}
				testID={testID}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	field: { marginHorizontal: 12, marginTop: 16, marginBottom: 16 }
});
