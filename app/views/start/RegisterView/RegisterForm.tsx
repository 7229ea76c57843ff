/*
 * Collects the details of a new account and hands them to the registration once three separate
 * checks agree. The five standard fields live in the form library, while the workspace's own
 * fields are kept in local state and merged with their defaults on each render. Submitting by
 * button or by keyboard takes the same path. The return key leads from field to field, through the
 * custom ones if there are some.
 */
import { useRef, useState } from 'react';
import { useForm } from 'react-hook-form';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/containers/Button';
import {
	type CustomFieldInputs,
	CustomFields,
	type CustomFieldValues,
	getCustomFields,
	useParsedCustomFields
} from '@/containers/CustomFields';
import { PasswordPolicies, useVerifyPassword } from '@/containers/PasswordPolicies';
import { ControlledFormTextInput, focusField } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n, { type MessageKey } from '@/i18n';
import { isValidEmail } from '@/lib/text';
import { useSetting } from '@/store/useSetting';
import { useLoginFailure } from '../LoginView/useLoginFailure';
import { areFilledIn } from './areFilledIn';
import { useRegistration } from './useRegistration';

/**
 * These are also the values that isDirty compares with, and their keys are the field names that
 * the helper below accepts.
 */
const EMPTY = { name: '', username: '', email: '', password: '', confirmPassword: '' };

/** The password is shown as met or not, rule by rule, while it is typed. */
export function RegisterForm() {
	const setting = useSetting('Accounts_CustomFields');
	const { parsedCustomFields } = useParsedCustomFields(setting);
	// Who opens the form at once sees it before the workspace has told of its own fields.
	const [typed, setCustomFields] = useState<CustomFieldValues>({});
	// What was typed is spread last, so it wins over defaults that arrive later: a default of "A"
	// and a typed "B" give "B".
	const customFields = { ...getCustomFields(parsedCustomFields), ...typed };
	const customInputs = useRef<CustomFieldInputs>(new Map());

	// Validation on each change keeps isValid current, and the button depends on it.
	const form = useForm({ mode: 'onChange', defaultValues: EMPTY });
	const { control, getValues } = form;
	const { errors, isValid } = form.formState;
	const values = form.watch();
	const { password, confirmPassword } = values;
	// A getter, so that the address can be read when a failure comes in and not only as it was at
	// this render.
	useLoginFailure(() => getValues('email'));
	useA11yErrorAnnouncement({ errors, inputValues: { ...values } });

	const { passwordPolicies, isPasswordValid } = useVerifyPassword(password, confirmPassword);
	// The form library knows neither the password policies nor the custom fields, so isValid alone
	// would let an account through that fails one of them.
	const canSubmit = isValid && isPasswordValid() && areFilledIn(parsedCustomFields, customFields);
	// This callback is reached for a user name that is already in use; other failures don't mark a
	// field.
	const { isBusy, register } = useRegistration(customFields, message =>
		// The field may have been scrolled out of sight.
		form.setError('username', { message }, { shouldFocus: true })
	);
	// The guard is lifted while the registration runs, because a success that still awaits
	// confirmation goes back from this screen by itself.
	useLeaveGuard(form.formState.isDirty && !isBusy);
	// The return key gets here without the button, so its disabled state isn't enough and
	// canSubmit is checked again.
	const submit = form.handleSubmit(account => (canSubmit ? register(account) : undefined));

	function leavePasswords(): void {
		// Takes the first custom field in the order of the definitions. Without definitions there
		// is none, and the form is submitted.
		const [first] = Object.keys(parsedCustomFields ?? {});
		if (first === undefined) void submit();
		else customInputs.current.get(first)?.focus();
	}

	// Spread before the other props of an input, so that a field can replace single ones: the
	// email its rules, the password its error and the confirmation its return key.
	const field = (name: keyof typeof EMPTY, label: MessageKey) => ({
		control,
		name,
		label: i18n.t(label),
		required: true,
		rules: { required: i18n.t('Field_is_required', { field: i18n.t(label) }) },
		error: errors[name]?.message,
		returnKeyType: 'next' as const,
		submitBehavior: 'submit' as const,
		containerStyle: styles.field
	});
	const username = field('username', 'Username');
	const email = field('email', 'Email');
	const newPassword = field('password', 'Password');
	const confirmation = field('confirmPassword', 'Confirm_password');
	const masked = { secureTextEntry: true, textContentType: 'newPassword', autoComplete: 'new-password' } as const;

	return (
		<>
			<View style={styles.fields}>
				<ControlledFormTextInput
					{...field('name', 'Full_name')}
					textContentType='name'
					autoComplete='name'
					onSubmitEditing={() => focusField(control, 'username')}
					testID='register-view-name'
				/>
				<ControlledFormTextInput
					{...username}
					textContentType='username'
					autoComplete='username'
					onSubmitEditing={() => focusField(control, 'email')}
					testID='register-view-username'
				/>
				<ControlledFormTextInput
					{...email}
					rules={{
						...email.rules,
						// A validator passes with true, and a returned string becomes the error
						// message.
						validate: text => isValidEmail(text) || i18n.t('Email_must_be_a_valid_email')
					}}
					keyboardType='email-address'
					textContentType='emailAddress'
					autoComplete='email'
					onSubmitEditing={() => focusField(control, 'password')}
					testID='register-view-email'
				/>
				<ControlledFormTextInput
					{...newPassword}
					{...masked}
					rules={{
						...newPassword.rules,
						// What was typed the second time may only now be right, or wrong.
						onChange: () => getValues('confirmPassword') && void form.trigger('confirmPassword')
					}}
					error={errors.confirmPassword?.message ?? errors.password?.message}
					showErrorMessage={false}
					onSubmitEditing={() => focusField(control, 'confirmPassword')}
					testID='register-view-password'
				/>
				<ControlledFormTextInput
					{...confirmation}
					{...masked}
					rules={{
						...confirmation.rules,
						// The first password is read at validation time. If both are "abc1" and
						// the first becomes "abc12", this rule wouldn't run by itself, which is
						// why the password field triggers it.
						validate: text => text === getValues('password') || i18n.t('Passwords_do_not_match')
					}}
					returnKeyType='done'
					onSubmitEditing={leavePasswords}
					testID='register-view-confirm-password'
				/>
				<CustomFields
					Accounts_CustomFields={setting}
					customFields={customFields}
					onCustomFieldChange={setCustomFields}
					customFieldsRef={customInputs}
					onSubmit={() => void submit()}
				/>
			</View>
			{passwordPolicies && (
				<PasswordPolicies policies={passwordPolicies} isDirty={!!password || !!confirmPassword} password={password} />
			)}
			<Button
				title={i18n.t('Register')}
				disabled={!canSubmit}
				loading={isBusy}
				onPress={submit}
				style={styles.submit}
				testID='register-view-submit'
			/>
		</>
	);
}

const styles = StyleSheet.create({
	fields: { gap: 12, marginTop: 24, marginBottom: 12 },
	field: { marginBottom: 0 },
	submit: { marginTop: 36, marginBottom: 32 }
});
