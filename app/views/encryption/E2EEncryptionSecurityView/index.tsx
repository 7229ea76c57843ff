/*
 * Offers two ways to deal with the user's own encryption keys: changing their password, and
 * resetting them. The first part appears only while encryption is enabled in the store; the reset
 * is there in either case. A reset goes from the button through a confirmation to the workspace,
 * and ends in a logout if it succeeds.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { showConfirmationAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { e2eResetOwnKey } from '@/services/session/resetOwnKey';
import { logout } from '@/store/actions/login';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { ChangePassword } from './ChangePassword';
import { sectionStyles } from './sectionStyles';

/** The user's own keys: another password for them, or new ones for who has forgotten it. */
export function E2EEncryptionSecurityView() {
	const { colors } = useTheme();
	// Somebody who can't unlock their keys may have no use for a new password here, but must still
	// reach the reset.
	const hasKeys = useAppSelector(state => state.encryption.enabled);
	const resetOwnKey = useResetOwnKey();
	useTitle(i18n.t('E2E_Encryption'));
	return (
		<SafeAreaContainer testID='e2e-encryption-security-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<List.Container>
				<View style={styles.content}>
					{hasKeys && <ChangePassword />}
					<Text role='heading' style={[sectionStyles.title, { color: colors.fontTitlesLabels }]}>
						{i18n.t('E2E_encryption_reset_title')}
					</Text>
					<Text style={[sectionStyles.text, { color: colors.fontDefault }]}>
						{i18n.t('Reset_E2EE_Password_Description')}
					</Text>
					<Button
						title={i18n.t('E2E_encryption_reset_button')}
						onPress={resetOwnKey}
						testID='e2e-encryption-security-view-reset-key'
					/>
				</View>
			</List.Container>
		</SafeAreaContainer>
	);
}

/** The next login makes new keys, and the members of the user's rooms hand out the rooms' keys again. */
function useResetOwnKey(): () => void {
	const dispatch = useDispatch();

	// Has three ends: a truthy answer logs the user out, a falsy one leaves everything as it is,
	// and an exception is logged and shown.
	async function reset(): Promise<void> {
		logEvent(events.E2E_SEC_RESET_OWN_KEY);
		try {
			// The logout has to wait for the answer. Coming first, it would end the session that
			// the reset is asked for in, and a failed reset would cost the user their login.
			if (await e2eResetOwnKey()) dispatch(logout());
		} catch (error) {
			log(error);
			showErrorAlertWithEMessage(error, '', i18n.t('E2E_encryption_reset_error'));
		}
	}

	// The function returned only opens the question; nothing is reset until the user confirms.
	return () =>
		showConfirmationAlert({
			message: i18n.t('E2E_encryption_reset_message'),
			confirmationText: i18n.t('E2E_encryption_reset_confirmation'),
			// The promise can be dropped because `reset` catches what the call throws.
			onPress: () => void reset()
		});
}

const styles = StyleSheet.create({ content: { paddingHorizontal: 16, paddingTop: 8 } });
