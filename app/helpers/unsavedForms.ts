/** Asks before something closes forms in which the user has written. */
import i18n from '@/i18n';
import { unsavedForms } from '@/lib/navigation/leaveGuard';
import { ANYWHERE, type AskingScreen } from '@/lib/navigation/navigationService';
import { confirmed } from './alerts';

/** The user's answer to the question that was asked last. */
let answered: Promise<boolean> | undefined;

/** Resolves with whether they do without what they have written. */
export function mayDiscard(screen?: AskingScreen): Promise<boolean> {
	answered = confirmed({
		title: i18n.t('Discard_changes'),
		message: i18n.t('Discard_changes_description'),
		confirmationText: i18n.t('Discard'),
		screen
	});
	return answered;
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
	// They may lie anywhere, and a link may come while another screen opens.
	const isAgreed = await mayDiscard(ANYWHERE);
	if (isAgreed) for (const form of forms) form.letGo();
	return isAgreed;
}
