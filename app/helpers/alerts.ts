import i18n from '@/i18n';
import { alert } from '@/platform/window/alert';

export function showErrorAlert(message: string, title = '', onPress?: () => void): void {
	alert(title, message, [{ text: 'OK', onPress }], { cancelable: true });
}

/** Shows what a failed server call says about itself. */
export function showErrorAlertWithEMessage(error: unknown, title?: string): void {
	const text = serverTextOf(error);
	if (text.includes('[error-too-many-requests]')) {
		// The only number in that text is how long the server wants to be left alone.
		showErrorAlert(i18n.t('error-too-many-requests', { seconds: text.replace(/\D/g, '') }), title);
	} else {
		showErrorAlert(i18n.isTranslated(text) ? i18n.t(text) : text, title);
	}
}

/** A call that reached no server has only its own message. */
function serverTextOf(error: unknown): string {
	const { data, message } = (error ?? {}) as { data?: { error?: unknown }; message?: unknown };
	const text = data?.error ?? message;
	return typeof text === 'string' ? text : '';
}

export function showConfirmationAlert({
	title = i18n.t('Are_you_sure_question_mark'),
	message,
	confirmationText,
	dismissText = i18n.t('Cancel'),
	onPress,
	onCancel
}: {
	title?: string;
	message?: string;
	confirmationText: string;
	dismissText?: string;
	onPress: () => void;
	onCancel?: () => void;
}): void {
	alert(
		title,
		message,
		[
			{ text: dismissText, style: 'cancel', onPress: onCancel },
			{ text: confirmationText, style: 'destructive', onPress }
		],
		{ cancelable: false }
	);
}
