/*
 * A plain multiline field for a share that has no files. It holds no text of its own: the value
 * and its setter come from the caller, so the words outlast this component.
 */
import { StyleSheet } from 'react-native';
import { KeyboardView } from '@/containers/KeyboardView';
import { TextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { Sharing } from './useSharing';

export function SharedText({ text, setText }: Pick<Sharing, 'text' | 'setText'>) {
	const { colors } = useTheme();
	return (
		<KeyboardView>
			<TextInput
				multiline
				autoFocus
				accessibilityLabel={i18n.t('Message')}
				value={text}
				onChangeText={setText}
				style={[styles.input, { backgroundColor: colors.surfaceLight }]}
				testID='share-view-text'
			/>
		</KeyboardView>
	);
}

/**
 * Without textAlignVertical, Android would centre the text in the tall field.
 */
const styles = StyleSheet.create({
	input: {
		...sharedStyles.textRegular,
		...sharedStyles.withoutFocusRing,
		flex: 1,
		fontSize: 16,
		padding: 16,
		textAlignVertical: 'top'
	}
});
