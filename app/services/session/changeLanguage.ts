import { showErrorAlertWithEMessage } from '@/helpers/alerts';
import { mayLeaveForms } from '@/helpers/unsavedForms';
import i18n, { isRTL, loadLanguage } from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { guardForm } from '@/lib/navigation/leaveGuard';
import { sleep } from '@/lib/waits/sleep';
import { inTime } from '@/lib/waits/withLimit';
import { carriedOut } from '@/server/calls/reply';
import { saveUserPreferences } from '@/server/calls/users';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { Silence } from '@/server/sdk/answerLimit';
import { mayEndCall } from '@/services/calls/mayEndCall';
import { appStart } from '@/store/actions/app';
import { setUser } from '@/store/actions/login';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { forgetBegun, hasBegun } from '../messages/sending/begun';
import { updateStoredUser } from './storedSession';
import { turnRound } from './turnRound';

/** A loading root that is there for less than this would only flash. */
const SHORTEST_CHANGE = 300;

/**
 * Has the app speak another language. All screens are built anew, so the loading root takes their place from the first
 * step on; a layout that turns round needs a new start of the app.
 */
export async function changeLanguage(language: string): Promise<void> {
	const workspace = connectedWorkspace();
	// What waits in rooms outlasts their screens, but no new start.
	const forget = isRTL(language) === i18n.isRTL ? undefined : guardForm({ isUnsaved: hasBegun, letGo: forgetBegun });
	const isAgreed = (await mayEndCall({ staysInWorkspace: true })) && (await mayLeaveForms());
	forget?.();
	if (!isAgreed || !workspace.isCurrent()) return;
	store.dispatch(appStart({ root: RootEnum.ROOT_LOADING, text: i18n.t('Change_language_loading') }));
	const [isSaved] = await Promise.all([save(language, workspace), sleep(SHORTEST_CHANGE)]);
	// Whatever has led elsewhere meanwhile, as to another workspace or to what is shared, has brought its screens.
	if (!workspace.isCurrent() || store.getState().app.root !== RootEnum.ROOT_LOADING) return;
	if (!isSaved || !turnRound()) store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
}

/** Tells whether the app speaks the language now. Never rejects: the user gets the screens back in any case. */
async function save(language: string, workspace: ConnectedWorkspace): Promise<boolean> {
	logEvent(events.LANG_SET_LANGUAGE);
	try {
		await inTime(Silence.URGENT, () => loadLanguage(language));
		if (!workspace.isCurrent()) return false;
		const isSaved = await inTime(Silence.URGENT, () => carriedOut(saveUserPreferences({ language }, workspace)));
		if (!isSaved || !workspace.isCurrent()) return false;
		store.dispatch(setUser({ language }));
	} catch (error) {
		logEvent(events.LANG_SET_LANGUAGE_F);
		const action = i18n.t('saving_preferences');
		showErrorAlertWithEMessage(error, '', i18n.t('There_was_an_error_while_action', { action }));
		log(error);
		return false;
	}
	try {
		await updateStoredUser(workspace.user.id ?? '', { language });
	} catch (error) {
		// The workspace tells it again with the next login.
		logEvent(events.LANG_SET_LANGUAGE_F);
		log(error);
	}
	return true;
}
