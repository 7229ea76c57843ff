/** Leaves a workspace for good and goes on with the next one where the user is signed in. */
import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import UserPreferences from '@/database/userPreferences';
import { showErrorAlert } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n, { type MessageKey } from '@/i18n';
import { extractHostname } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { wordsInForms } from '@/lib/navigation/leaveGuard';
import { requestNewServer } from '@/lib/signals/newServerRequest';
import { BASIC_AUTH_KEY, setBasicAuth } from '@/server/httpIdentity';
import { disconnect } from '@/services/session/connect';
import { logout } from '@/services/session/logout';
import { removeEverything } from '@/services/session/removeWorkspace';
import { rememberUser } from '@/services/session/serversHistory';
import { findLastServer } from '@/services/session/storedSession';
import { keepForNextLogin } from '@/services/session/unsentWork';
import { appStart } from '@/store/actions/app';
import { encryptionStop } from '@/store/actions/encryption';
import { clearUser, type logout as logoutAction } from '@/store/actions/login';
import { selectServerFailure, serverInitAdd } from '@/store/actions/server';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { isAddingBeside } from '@/store/selectors';
import { run } from './run';
import { unlockAndSelect } from './unlockAndSelect';

export function* handleLogout({ forcedByServer, message }: ReturnType<typeof logoutAction>): SagaIterator {
	const { server: current } = yield* appSelector(state => state.server);
	if (yield* appSelector(isAddingBeside(current))) return yield* loseWayBack(current, message);
	const words = wordsInForms();
	yield* leave('Logging_out', function* (server) {
		const credentials = UserPreferences.getString(`${BASIC_AUTH_KEY}-${server}`);
		if (forcedByServer) yield call(keepForNextLogin, server);
		yield call(logout, { server });
		if (!forcedByServer) return yield* goOn();

		// Beside the login there is a way to the workspaces that still know the user.
		const next = yield* run(findLastServer);
		if (next) yield put(serverInitAdd(next));
		yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
		const reason = message && i18n.t(message);
		if (words) tellUnsentText(words, reason);
		else if (reason) showErrorAlert(reason, i18n.t('Oops'));
		// The user is to sign in again, and the way there may stand behind a password of its own.
		if (credentials) setBasicAuth(server, credentials);
		requestNewServer(server);
	});
}

/** Somebody who is adding another workspace goes on with that, and only the way back leads elsewhere from now on. */
function* loseWayBack(server: string, message: MessageKey | ''): SagaIterator {
	yield put(encryptionStop());
	yield call(keepForNextLogin, server);
	yield call(logout, { server });
	if (message) showErrorAlert(i18n.t(message), extractHostname(server));
}

/** The workspace has deleted the account already, so there is nobody left to sign out. */
export function* handleDeleteAccount(): SagaIterator {
	yield* leave('Deleting_account', function* (server) {
		disconnect().catch(log);
		yield put(clearUser());
		yield call(removeEverything, { server });
		// The name that a login there would be offered leads nowhere any more.
		yield call(rememberUser, server);
		yield* goOn();
	});
}

function* leave(text: MessageKey, steps: (server: string) => SagaIterator): SagaIterator {
	yield put(encryptionStop());
	yield put(appStart({ root: RootEnum.ROOT_LOADING, text: i18n.t(text) }));
	const { server } = yield* appSelector(state => state.server);
	// There may have been a selection under way, which a logout cancels.
	yield put(selectServerFailure());
	try {
		if (server) yield* steps(server);
		else yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	} catch (error) {
		yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
		log(error);
	}
}

function* goOn(): SagaIterator {
	const next = yield* run(findLastServer);
	if (next) yield* unlockAndSelect(next);
	else yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
}
