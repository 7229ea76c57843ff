import { StyleSheet } from 'react-native';
import { useTitle } from '@/containers/Header/useTitle';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { sendConfirmationEmail } from '@/server/calls/users';
import { MailForm } from '../MailForm';

/** For people who have yet to confirm their address, and can't find the e-mail with which they could. */
export function SendEmailConfirmationView() {
	const { params } = useAppRoute<'SendEmailConfirmationView'>();
	useTitle('Sorvel');
	return (
		<MailForm
			testID='send-email-confirmation-view'
			// What the user has signed in with may be a name.
			initialEmail={params?.user}
			field={{
				accessibilityLabel: i18n.t('Email'),
				placeholder: i18n.t('Email'),
				containerStyle: styles.field
			}}
			submitTitle='Send_email_confirmation'
			onSubmit={() => logEvent(events.SEC_SEND_EMAIL_CONFIRMATION)}
			request={sendConfirmationEmail}
			done={{ message: 'Verify_email_desc' }}
			action='sending_email_confirmation'
		/>
	);
}

const styles = StyleSheet.create({ field: { marginBottom: 15 } });
