/*
 * Draws the sheet where the user types the password that opens their encryption keys, or puts it
 * off. State and decisions sit in useEncryptionPassword; the view passes its values to the field
 * and its handlers to the buttons. The handlers return no result: a wrong password comes back as
 * the field's error, and success closes the screen from inside the hook.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/containers/Button';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { KeyboardView } from '@/containers/KeyboardView';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useEncryptionPassword } from './useEncryptionPassword';

/** Opens the user's keys on a device that has none yet. */
export function E2EEnterYourPasswordView() {
	const { colors } = useTheme();
	// The inset is added to the list's own padding to keep the last button clear of the screen's
	// edge: an inset of 34 gives 12 + 34 = 46.
	const { bottom } = useSafeAreaInsets();
	// change also clears the error, so the field has to go through it. submit serves both the
	// keyboard's send key and the confirm button.
	const { password, change, error, submit, forget, leave } = useEncryptionPassword();
	useSheetHeader({
		title: i18n.t('Enter_E2EE_Password'),
		closes: true,
		closeTestID: 'e2e-enter-your-password-view-close'
	});
	return (
		<KeyboardView>
			<SafeAreaContainer testID='e2e-enter-your-password-view' style={{ backgroundColor: colors.surfaceRoom }}>
				<ScrollView
					contentContainerStyle={[styles.content, { paddingBottom: 12 + bottom }]}
					{...scrollViewKeyboardProps}
				>
					<Text style={[styles.text, { color: colors.fontDefault }]}>{i18n.t('Enter_E2EE_Password_description')}</Text>
					<FormTextInput
						label={i18n.t('E2EE_password')}
						value={password}
						onChangeText={change}
						error={error}
						secureTextEntry
						returnKeyType='send'
						onSubmitEditing={submit}
						autoComplete='password'
						textContentType='password'
						importantForAutofill='yes'
						containerStyle={styles.field}
						testID='e2e-enter-your-password-view-password'
					/>
					<View>
						<Button
							title={i18n.t('Enable_encryption_button_label')}
							onPress={submit}
							testID='e2e-enter-your-password-view-confirm'
						/>
						<Button
							type='secondary'
							title={i18n.t('Forgot_E2EE_password')}
							onPress={forget}
							testID='e2e-enter-your-password-view-forgot-password'
						/>
					</View>
					<List.Separator />
					<Button
						type='secondary'
						title={i18n.t('Do_it_later')}
						onPress={leave}
						testID='e2e-enter-your-password-view-do-it-later'
					/>
				</ScrollView>
			</SafeAreaContainer>
		</KeyboardView>
	);
}

/**
 * content already parts its children by a gap of 24. A bottom margin on field would add to that
 * gap, so it is set to 0.
 */
const styles = StyleSheet.create({
	content: { gap: 24, paddingHorizontal: 16, paddingTop: 24 },
	text: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 24 },
	field: { marginBottom: 0 }
});
