/*
 * Sends one request for a mail at a time and tells the user how it ended. The workspace is taken
 * before the call, so an outcome that arrives after a change of workspace raises no alert. Success
 * closes the screen and then shows the done message; a failure is logged, passed to onFailure and
 * shown with a text fitted to the error.
 */
import { failureText, showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { carriedOut, type Reply } from '@/server/calls/reply';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { toCallFailure } from '@/store/callFailure';

export interface MailRequest {
	readonly request: (email: string, workspace: ConnectedWorkspace) => Promise<Reply>;
	/** What the user hears once the workspace has agreed. */
	readonly done: { readonly message: MessageKey; readonly title?: MessageKey };
	/** What was tried, such as "resetting_password". */
	readonly action: MessageKey;
	readonly onFailure?: () => void;
}

/** Asks the workspace to write to an address. With that the screen is done. */
export function useMailRequest({ request, done, action, onFailure }: MailRequest) {
	const navigation = useAppNavigation();
	const { isBusy, run } = useOneAtATime();

	const send = (email: string) =>
		run(async () => {
			const workspace = connectedWorkspace();
			try {
				if (!(await carriedOut(request(email, workspace))) || !workspace.isCurrent()) return;
				// The user may have left during the wait; going back then would close a different
				// screen.
				if (navigation.isFocused()) navigation.goBack();
				showErrorAlert(i18n.t(done.message), done.title && i18n.t(done.title));
			} catch (error) {
				log(error);
				if (!workspace.isCurrent()) return;
				onFailure?.();
				showErrorAlertWithEMessage(error, i18n.t('Alert'), textOf(error, action));
			}
		});

	return { isBusy, send };
}

/**
 * A failure whose data names an error gets its own text; otherwise the sentence is built from the
 * action.
 */
const textOf = (error: unknown, action: MessageKey): string =>
	toCallFailure(error).data?.error
		? failureText(error)
		: i18n.t('There_was_an_error_while_action', { action: i18n.t(action) });
