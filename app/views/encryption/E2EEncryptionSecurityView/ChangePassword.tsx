/*
 * Lets the user replace the password of their encryption keys. The password and the mode, made by
 * the app or typed by hand, come from `useNewPassword`, and this component only draws them. A
 * generated password stands readable in a locked field of several lines with a button to copy it;
 * a typed one is hidden in a field of one line, with the rules it has to meet below.
 */
import { useLayoutEffect } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import * as List from '@/containers/List';
import { PasswordPolicies } from '@/containers/PasswordPolicies';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { fitInputHeight } from '@/platform/input/inputText';
import { useTheme } from '@/theme/ThemeContext';
import { E2E_PASSWORD_POLICIES } from './passwordPolicies';
import { sectionStyles } from './sectionStyles';
import { useNewPassword } from './useNewPassword';

const BUTTON = 'e2e-encryption-security-view-change-password';

/** A password that the app makes, or one that the user has thought of. */
export function ChangePassword() {
	const { colors } = useTheme();
	// `isValid` only disables the button for saving. The field's send key calls `changePassword`
	// directly, without passing that check here.
	const { password, isManual, isValid, input, setPassword, enterManually, generateNewPassword, copy, changePassword } =
		useNewPassword();
	// Runs after every render, since the effect below has no dependencies, so a newly generated
	// password is measured before it is painted. It also runs on layout, because another width
	// breaks the text into other lines. The typed field has a single line and needs no fitting.
	const fitField = () => {
		if (!isManual) fitInputHeight(input.current);
	};
	// What the app makes is longer than a line, and nothing of it may be missed.
	useLayoutEffect(fitField);
	// The changed `key` makes React mount a new input when the mode switches, so `input` then
	// points to another element. `editable` and `secureTextEntry` go with typing, `multiline` with
	// generating.
	return (
		<>
			<Text role='heading' style={[sectionStyles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('E2E_encryption_change_password_title')}
			</Text>
			<Text style={[sectionStyles.text, { color: colors.fontDefault }]}>
				{i18n.t('E2E_encryption_change_password_description')}
			</Text>
			<FormTextInput
				// A field of several lines can't hide its text.
				key={String(isManual)}
				inputRef={input}
				accessibilityLabel={i18n.t('New_Password')}
				placeholder={i18n.t('New_Password')}
				value={password}
				onChangeText={setPassword}
				onLayout={fitField}
				editable={isManual}
				secureTextEntry={isManual}
				multiline={!isManual}
				autoComplete='new-password'
				returnKeyType='send'
				onSubmitEditing={changePassword}
				containerStyle={styles.field}
				testID='e2e-encryption-security-view-password'
			/>
			{isManual && (
				<PasswordPolicies isDirty={password !== ''} password={password} policies={E2E_PASSWORD_POLICIES()} />
			)}
			{!isManual && password !== '' && <Button small type='secondary' title={i18n.t('Copy')} onPress={copy} />}
			<Button
				type='secondary'
				title={i18n.t('Enter_manually')}
				onPress={enterManually}
				style={styles.first}
				testID={BUTTON}
			/>
			<Button title={i18n.t('Generate_new_password')} onPress={generateNewPassword} testID={BUTTON} />
			<Button title={i18n.t('Save_Changes')} disabled={!isValid} onPress={changePassword} testID={BUTTON} />
			<List.Separator style={styles.separator} />
		</>
	);
}

const styles = StyleSheet.create({
	field: { marginBottom: 12 },
	first: { marginTop: 12 },
	separator: { marginVertical: 24 }
});
