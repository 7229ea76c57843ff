/** Asks before something closes forms in which the user has written. */
import i18n from '@/i18n';
import { unsavedForms } from '@/lib/navigation/leaveGuard';
import { ANYWHERE, type AskingScreen } from '@/lib/navigation/navigationService';
import { showConfirmationAlert } from './alerts';

interface Answers {
	readonly onPress: () => void;
	readonly onCancel?: () => void;
	readonly screen?: AskingScreen;
}

/** Ends with the user's answer to the question that was asked last. */
let answered: Promise<void> | undefined;

export function askToDiscard({ onPress, onCancel, screen }: Answers): void {
	answered = new Promise(resolve => {
		showConfirmationAlert({
			title: i18n.t('Discard_changes'),
			message: i18n.t('Discard_changes_description'),
			confirmationText: i18n.t('Discard'),
			onPress: () => {
				resolve();
				onPress();
			},
			onCancel: () => {
				resolve();
				onCancel?.();
			},
			screen
		});
	});
}

let question: Promise<boolean> | undefined;

/**
 * For what takes all screens away, such as another workspace. Resolves with false when the user would rather stay. Whoever
 * asks while the question is open gets the same answer.
 */
export async function mayLeaveForms(): Promise<boolean> {
	if (!question && !unsavedForms().length) return true;
	question ??= ask().finally(() => {
		question = undefined;
	});
	return question;
}

async function ask(): Promise<boolean> {
	// A form that asks by itself already may be gone with the answer.
	await answered;
	const forms = unsavedForms();
	if (!forms.length) return true;
	return new Promise(resolve => {
		const discard = () => {
			for (const form of forms) form.letGo();
			resolve(true);
		};
		// They may lie anywhere, and a link may come while another screen opens.
		askToDiscard({ onPress: discard, onCancel: () => resolve(false), screen: ANYWHERE });
	});
}
