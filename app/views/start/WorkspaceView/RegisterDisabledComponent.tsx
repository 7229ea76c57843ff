/*
 * Draws the registration text from the workspace's settings, in a muted colour. With the iframe
 * login enabled it draws nothing, so a parent can include it without checking that setting first.
 */
import { StyleSheet, Text } from 'react-native';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** What the workspace has to say to those who may not register themselves. */
export function RegisterDisabledComponent() {
	const { colors } = useTheme();
	const hasWebLogin = useAppSelector(state => state.settings.Accounts_iframe_enabled);
	const text = useAppSelector(state => state.settings.Accounts_RegistrationForm_LinkReplacementText);
	if (hasWebLogin) return null;
	return <Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{text}</Text>;
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14 }
});
