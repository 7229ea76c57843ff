/** What the screens of the account share about saving it. */
import { showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import { codeOf, toCallFailure } from '@/store/callFailure';

/** The words of a refusal. */
export function wordsOf(failure: unknown): string {
	const { data, reason, message } = toCallFailure(failure);
	const words = [data?.error, reason, message].find(text => typeof text === 'string');
	return typeof words === 'string' ? words : '';
}

/** `action` names what was tried, such as "saving_profile". */
export function handleSaveUserProfileError(failure: unknown, action: MessageKey): void {
	const words = wordsOf(failure);
	if (words.includes('[error-too-many-requests]')) showErrorAlert(words);
	else if (codeOf(failure) === 'error-invalid-password') showErrorAlert(i18n.t('error-invalid-password'));
	else showErrorAlertWithEMessage(failure, i18n.t('There_was_an_error_while_action', { action: i18n.t(action) }));
}
