/*
 * Fills the shared mail form with what resetting a password needs: the request, the texts and the
 * log events. The form gets the address and does the sending; this view keeps no state of its own.
 */
import { StyleSheet, Text } from 'react-native';
import { useTitle } from '@/containers/Header/useTitle';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { forgotPassword } from '@/server/calls/users';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { MailForm } from '../MailForm';

/** Has the workspace mail a link by which its owner can choose a new password. */
export function ForgotPasswordView() {
	const { colors } = useTheme();
	// Opened without params, the screen still gets a title.
	useTitle(useAppRoute<'ForgotPasswordView'>().params?.title ?? 'Sorvel');
	// An attempt is logged only if the form was valid, and a failure under an event of its own.
	// The final notice speaks of the address conditionally, so it doesn't say whether an account
	// exists.
	return (
		<MailForm
			testID='forgot-password-view'
			field={{ label: i18n.t('Email'), containerStyle: styles.field }}
			submitTitle='Reset_password'
			onSubmit={isValid => isValid && logEvent(events.FP_FORGOT_PASSWORD)}
			request={forgotPassword}
			done={{ message: 'Forgot_password_If_this_email_is_registered', title: 'Alert' }}
			action='resetting_password'
			onFailure={() => logEvent(events.FP_FORGOT_PASSWORD_F)}
		>
			<Text role='heading' style={[styles.heading, { color: colors.fontTitlesLabels }]}>
				{i18n.t('Reset_password')}
			</Text>
		</MailForm>
	);
}

const styles = StyleSheet.create({
	heading: { ...sharedStyles.textBold, fontSize: 24, lineHeight: 28, marginVertical: 15 },
	field: { marginBottom: 20 }
});
