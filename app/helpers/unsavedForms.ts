/** Asks before something closes forms in which the user has written. */
import i18n from '@/i18n';
import { unsavedForms } from '@/lib/navigation/leaveGuard';
import type { AskingScreen } from '@/lib/navigation/navigationService';
import { showConfirmationAlert } from './alerts';

interface Answers {
	readonly onPress: () => void;
	readonly onCancel?: () => void;
	readonly screen?: AskingScreen;
}

export function askToDiscard(answers: Answers): void {
	showConfirmationAlert({
		title: i18n.t('Discard_changes'),
		message: i18n.t('Discard_changes_description'),
		confirmationText: i18n.t('Discard'),
		...answers
	});
}

let question: Promise<boolean> | undefined;

/**
 * For what takes all screens away, such as another workspace. Resolves with false when the user would rather stay. Whoever
 * asks while the question is open gets the same answer.
 */
export async function mayLeaveForms(): Promise<boolean> {
	const forms = unsavedForms();
	if (!question && !forms.length) return true;
	question ??= new Promise<boolean>(resolve => {
		const discard = () => {
			for (const form of forms) form.letGo();
			resolve(true);
		};
		// They may lie anywhere, and a link may come while another screen opens.
		askToDiscard({ onPress: discard, onCancel: () => resolve(false), screen: { isFocused: () => true } });
	}).finally(() => {
		question = undefined;
	});
	return question;
}
