import i18n from '@/i18n';
import log from '@/lib/log';
import { ANYWHERE, type AskingScreen, screenInFront } from '@/lib/navigation/navigationService';
import { UnexpectedValue } from '@/lib/schema';
import { CalledOff } from '@/lib/waits/CalledOff';
import { isNetworkLost } from '@/platform/lostNetwork';
import { alert } from '@/platform/window/alert';
import { codeOf, toCallFailure } from '@/store/callFailure';
import { store } from '@/store/holder';

export function showErrorAlert(message: string, title = '', onPress?: () => void): void {
	alert(title, message, [{ text: 'OK', onPress }], { cancelable: true });
}

/**
 * Shows what a failed server call says about itself, or what the caller has to say about it. A call that has ended with
 * its workspace is no news for somebody who has gone on to another.
 */
export function showErrorAlertWithEMessage(error: unknown, title?: string, words = failureText(error)): void {
	if (!(error instanceof CalledOff)) showErrorAlert(words, title);
}

/** The same in words that can stand anywhere. */
export function failureText(error: unknown): string {
	// The workspace's own words are about the parameters of the call.
	if (codeOf(error) === 'error-room-not-found') return i18n.t('The_room_does_not_exist');
	const text = serverTextOf(error);
	// Servers put a code behind their words, which is of no use to the user.
	const words = text.replace(/ \[[\w-]+\]$/, '');
	return tooManyRequests(text) ?? (i18n.isTranslated(text) ? i18n.t(text) : words);
}

/** For an act of the user that has failed. */
export function tellFailure(error: unknown, words?: string): void {
	log(error);
	showErrorAlertWithEMessage(error, i18n.t('Oops'), words);
}

/** In the user's language, what a server says to somebody who has tried too often; null for any other text. */
export function tooManyRequests(text: string): string | null {
	if (!text.includes('[error-too-many-requests]')) return null;
	// The only number in that text is how long the server wants to be left alone.
	return i18n.t('error-too-many-requests', { seconds: text.replace(/\D/g, '') });
}

/** A refusal has its code in `data`, a failed method its reason; any other failure has only its message. */
function serverTextOf(error: unknown): string {
	if (isNetworkLost(error)) return 'Workspace_out_of_reach';
	// A page in place of an answer, or an answer that broke off, is unreadable.
	if (error instanceof UnexpectedValue || error instanceof SyntaxError) return 'Request_failed';
	const { data, reason, message } = toCallFailure(error);
	const text = [data?.error, data?.message, reason, message].find(one => typeof one === 'string' && one);
	return typeof text === 'string' ? text : i18n.t('Request_failed');
}

interface Question {
	readonly title?: string;
	readonly message?: string;
	readonly confirmationText: string;
	readonly dismissText?: string;
	readonly isDestructive?: boolean;
	/** To which the question belongs. */
	readonly screen?: AskingScreen;
}

/**
 * A question that is still open when another workspace is selected, or another screen comes to the front, as by a link, can
 * only be cancelled: it was about what stood there before.
 */
export function showConfirmationAlert({
	title = i18n.t('Are_you_sure_question_mark'),
	message,
	confirmationText,
	dismissText = i18n.t('Cancel'),
	isDestructive = true,
	onPress,
	onCancel,
	screen = screenInFront()
}: Question & { readonly onPress: () => void; readonly onCancel?: () => void }): void {
	const selected = () => store.getState().server.server;
	const server = selected();
	const confirm = () => {
		if (selected() === server && screen.isFocused()) onPress();
		else onCancel?.();
	};
	alert(
		title,
		message,
		[
			{ text: dismissText, style: 'cancel', onPress: onCancel },
			{ text: confirmationText, style: isDestructive ? 'destructive' : 'default', onPress: confirm }
		],
		{ cancelable: false }
	);
}

/** The same for who waits for the answer. */
export const confirmed = (question: Question): Promise<boolean> =>
	new Promise(resolve => {
		showConfirmationAlert({ ...question, onPress: () => resolve(true), onCancel: () => resolve(false) });
	});

/** Before a login that the user hasn't begun themselves. */
export const askToSignIn = (server: string): Promise<boolean> =>
	confirmed({
		title: i18n.t('Sign_in_by_link', { server }),
		message: i18n.t('Sign_in_by_link_description'),
		confirmationText: i18n.t('Login'),
		// The app itself may still be on its way to the login.
		screen: ANYWHERE
	});
