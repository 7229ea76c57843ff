import { useForm } from 'react-hook-form';
import { StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import { useTitle } from '@/containers/Header/useTitle';
import { ControlledFormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { isValidEmail } from '@/lib/text';
import { forgotPassword } from '@/server/users';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useMailRequest } from '../useMailRequest';

/** Has the workspace mail a link by which its owner can choose a new password. */
export function ForgotPasswordView() {
	const { colors } = useTheme();
	useTitle(useAppRoute<'ForgotPasswordView'>().params?.title ?? 'Sorvel');
	const { control, formState, handleSubmit } = useForm({ mode: 'onChange', defaultValues: { email: '' } });
	const { isBusy, send } = useMailRequest({
		request: forgotPassword,
		done: { message: 'Forgot_password_If_this_email_is_registered', title: 'Alert' },
		action: 'resetting_password',
		onFailure: () => logEvent(events.FP_FORGOT_PASSWORD_F)
	});
	const submit = handleSubmit(({ email }) => {
		logEvent(events.FP_FORGOT_PASSWORD);
		return send(email);
	});

	return (
		<FormContainer testID='forgot-password-view'>
			<FormContainerInner>
				<Text role='heading' style={[styles.heading, { color: colors.fontTitlesLabels }]}>
					{i18n.t('Reset_password')}
				</Text>
				<ControlledFormTextInput
					control={control}
					name='email'
					rules={{ validate: isValidEmail }}
					label={i18n.t('Email')}
					autoFocus
					keyboardType='email-address'
					textContentType='emailAddress'
					autoComplete='email'
					returnKeyType='send'
					onSubmitEditing={submit}
					containerStyle={styles.field}
					testID='forgot-password-view-email'
				/>
				<Button
					title={i18n.t('Reset_password')}
					disabled={!formState.isValid}
					loading={isBusy}
					onPress={submit}
					testID='forgot-password-view-submit'
				/>
			</FormContainerInner>
		</FormContainer>
	);
}

const styles = StyleSheet.create({
	heading: { ...sharedStyles.textBold, fontSize: 24, lineHeight: 28, marginVertical: 15 },
	field: { marginBottom: 20 }
});
