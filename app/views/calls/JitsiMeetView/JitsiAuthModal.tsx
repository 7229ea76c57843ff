/*
 * Asks the user whether to go on with a conference in the browser when its server may want a
 * login. The parent owns the open state and gets it back through setAuthModal, here only ever as
 * false. Cancelling closes the dialog and leaves the conference screen as it is, while continuing
 * leaves that screen too.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { Dialog } from '@/containers/Dialog';
import { hasRole } from '@/helpers/roomRights';
import i18n from '@/i18n';
import log from '@/lib/log';
import { openUrl } from '@/platform/links';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface JitsiAuthModalProps {
	isOpen: boolean;
	setAuthModal: (isOpen: boolean) => void;
	callUrl: string;
	onLeave: () => void;
}

/** The conference's server wants a login, which it takes only in a browser of its own. */
export function JitsiAuthModal({ isOpen, setAuthModal, callUrl, onLeave }: JitsiAuthModalProps) {
	const { colors } = useTheme();
	const title = i18n.t('Jitsi_may_require_authentication');
	const close = () => setAuthModal(false);

	// The dialog is closed and the screen left before the address is opened, without waiting for
	// the result. If opening fails, the user has left already and the error is only logged.
	function goOn(): void {
		close();
		onLeave();
		openUrl(callUrl).catch(log);
	}

	// An admin reads one text of their own; everybody else reads two, the second about asking an
	// admin.
	return (
		<Dialog isOpen={isOpen} onClose={close} label={title} style={styles.panel} testID='jitsi-auth'>
			<Text style={[styles.title, { color: colors.fontTitlesLabels }]}>{title}</Text>
			{hasRole('admin') ? (
				<Text style={[styles.text, { color: colors.fontDefault }]}>
					{i18n.t('Jitsi_authentication_before_making_calls_admin')}
				</Text>
			) : (
				<>
					<Text style={[styles.text, { color: colors.fontDefault }]}>
						{i18n.t('Jitsi_authentication_before_making_calls')}
					</Text>
					<Text style={[styles.small, { color: colors.fontSecondaryInfo }]}>
						{i18n.t('Jitsi_authentication_before_making_calls_ask_admin')}
					</Text>
				</>
			)}
			<View style={styles.buttons}>
				<Button title={i18n.t('Cancel')} type='secondary' onPress={close} style={styles.button} />
				<Button title={i18n.t('Continue')} onPress={goOn} style={styles.button} />
			</View>
		</Dialog>
	);
}

/**
 * Both buttons have flex 1 and so share the row equally, less the gap of 12.
 */
const styles = StyleSheet.create({
	panel: { padding: 16, gap: 12 },
	title: { ...sharedStyles.textBold, fontSize: 18 },
	text: { ...sharedStyles.textRegular, fontSize: 16 },
	small: { ...sharedStyles.textRegular, fontSize: 14 },
	buttons: { flexDirection: 'row', gap: 12, marginTop: 8 },
	button: { flex: 1, marginBottom: 0 }
});
