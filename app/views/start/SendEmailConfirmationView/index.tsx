import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import { useTitle } from '@/containers/Header/useTitle';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { isValidEmail } from '@/lib/text';
import { sendConfirmationEmail } from '@/server/users';
import { useMailRequest } from '../useMailRequest';

/** For people who have yet to confirm their address, and can't find the e-mail with which they could. */
export function SendEmailConfirmationView() {
	const { params } = useAppRoute<'SendEmailConfirmationView'>();
	// What the user has signed in with may be a name.
	const [email, setEmail] = useState(params?.user ?? '');
	const isValid = isValidEmail(email);
	useTitle('Sorvel');
	const { isBusy, send } = useMailRequest({
		request: sendConfirmationEmail,
		done: { message: 'Verify_email_desc' },
		action: 'sending_email_confirmation'
	});

	function submit(): void {
		logEvent(events.SEC_SEND_EMAIL_CONFIRMATION);
		if (isValid) void send(email);
	}

	return (
		<FormContainer testID='send-email-confirmation-view'>
			<FormContainerInner>
				<FormTextInput
					accessibilityLabel={i18n.t('Email')}
					placeholder={i18n.t('Email')}
					value={email}
					onChangeText={setEmail}
					autoFocus
					keyboardType='email-address'
					textContentType='emailAddress'
					autoComplete='email'
					returnKeyType='send'
					onSubmitEditing={submit}
					containerStyle={styles.field}
					testID='send-email-confirmation-view-email'
				/>
				<Button
					title={i18n.t('Send_email_confirmation')}
					disabled={!isValid}
					loading={isBusy}
					onPress={submit}
					testID='send-email-confirmation-view-submit'
				/>
			</FormContainerInner>
		</FormContainer>
	);
}

const styles = StyleSheet.create({ field: { marginBottom: 15 } });
