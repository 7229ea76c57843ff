/*
 * Holds a new encryption password while it is written by hand or generated, and hands it to
 * Encryption once the user has confirmed. Both ways fill the same state, and isManual decides how
 * it is checked. changePassword only asks; save does the work after the confirmation, and a
 * failure leaves the password in the field for another attempt.
 */
import { useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { Encryption } from '@/encryption/Encryption';
import { generatePassphrase } from '@/encryption/primitives';
import { showConfirmationAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { moveFocus } from '@/platform/input/moveFocus';
import { useWorkspace } from '@/server/useWorkspace';
import { copyPassword } from '../copyPassword';
import { validateE2EPassword } from './passwordPolicies';

export function useNewPassword() {
	const workspace = useWorkspace();
	const input = useRef<TextInput>(null);
	const [password, setPassword] = useState('');
	const [isManual, setIsManual] = useState(false);
	/** The list of words comes late the first time, and the user may write a password themselves by then. */
	const isGenerating = useRef(false);
	// Only text written by hand turns the guard on; a generated password doesn't.
	useLeaveGuard(isManual && password !== '');
	// The field takes the focus only once it can be written in.
	useEffect(() => {
		if (isManual) moveFocus(() => input.current);
	}, [isManual]);
	const isValid = isManual ? validateE2EPassword(password) : password.trim() !== '';

	async function save(): Promise<void> {
		logEvent(events.E2E_SEC_CHANGE_PASSWORD);
		try {
			await Encryption.changePassword(workspace, password);
			showToast(i18n.t('E2E_encryption_change_password_success'));
			// The user may have changed the field while the request ran. If 'a' was sent and the
			// field now holds 'ab', 'ab' stays; only an unchanged field is emptied.
			setPassword(written => (written === password ? '' : written));
			input.current?.blur();
		} catch (error) {
			log(error);
			showErrorAlertWithEMessage(error, '', i18n.t('E2E_encryption_change_password_error'));
		}
	}

	return {
		password,
		isManual,
		isValid,
		input,
		setPassword,

		/** Neither way keeps what the other one has left in the field. */
		enterManually(): void {
			// Makes generateNewPassword drop a passphrase that it is still waiting for.
			isGenerating.current = false;
			setIsManual(true);
			setPassword('');
			// When the mode was manual already, isManual doesn't change and the effect above
			// doesn't run, so the focus is moved here.
			if (isManual) moveFocus(() => input.current);
		},

		async generateNewPassword(): Promise<void> {
			isGenerating.current = true;
			setIsManual(false);
			const generated = await generatePassphrase();
			if (isGenerating.current) setPassword(generated);
		},

		copy(): void {
			logEvent(events.E2E_SEC_COPY_PASSWORD);
			copyPassword(password);
		},

		changePassword(): void {
			if (!isValid) return;
			showConfirmationAlert({
				message: i18n.t('E2E_encryption_change_password_message'),
				confirmationText: i18n.t('E2E_encryption_change_password_confirmation'),
				onPress: () => void save()
			});
		}
	};
}
