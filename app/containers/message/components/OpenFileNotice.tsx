import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * For an encrypted message. Its file lies openly beside it, as when the text was locked only by an edit, or the workspace
 * has put it there.
 */
export function OpenFileNotice() {
	const { colors } = useTheme();
	return <Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('File_not_encrypted')}</Text>;
}

const styles = StyleSheet.create({ text: { ...sharedStyles.textRegular, fontSize: 12 } });
