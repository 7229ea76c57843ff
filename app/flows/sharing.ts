/** What another app shares goes into a room of the user's choice, in whichever of their workspaces that is. */
import type { SagaIterator, Task } from 'redux-saga';
import { call, cancel, fork, put, race, take } from 'redux-saga/effects';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import type { SharedContent } from '@/lib/addresses/deepLinks';
import log from '@/lib/log';
import { isLoginReady } from '@/server/loginReady';
import { findLastServer, signedInPerson } from '@/services/session/storedSession';
import {
	forgetSharedFiles,
	readSharedFiles,
	type SharedFiles,
	sharedAddresses,
	waitForSharedFiles
} from '@/services/uploads/sharedFiles';
import { appInit, appReady, appStart } from '@/store/actions/app';
import { type shareSelectServer, shareSetParams } from '@/store/actions/share';
import { APP, LOGOUT, SHARE } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';
import { mayEnterRooms } from '@/store/selectors';
import { isInside, startUsually, stays, until } from './enterWorkspace';
import { isSharing } from './rootState';
import { run } from './run';
import { unlockAndSelect } from './unlockAndSelect';

/** Whether there is anything in it that this app may send. */
export const isSharable = ({ text, mediaUris }: SharedContent): boolean =>
	Boolean(text || sharedAddresses(mediaUris).length);

export function* share(content: SharedContent): SagaIterator {
	const { text, mediaUris } = content;
	let server = yield* run(findLastServer);
	const read = yield* run(readSharedFiles, mediaUris);
	if (!server || !(text || read.files.length || read.isComing)) {
		forgetSharedFiles(mediaUris);
		// What was shared before has had to make room.
		if (yield* appSelector(isSharing)) yield* leave();
		else yield* startUsually();
		showErrorAlert(
			server ? faultOf(read) : i18n.t('You_need_to_access_at_least_one_CorvaneChat_server_to_share_something'),
			i18n.t('Oops')
		);
		return;
	}
	let arrival: Task | undefined;
	if (read.isComing) {
		yield put(shareSetParams({ ...content, isComing: true }));
		arrival = yield fork(receive, content);
	} else yield* show(content, read);
	try {
		let selected: string | undefined;
		while (server) {
			yield put(appStart({ root: RootEnum.ROOT_LOADING_SHARE_EXTENSION, text: i18n.t('Connecting') }));
			try {
				yield* unlockAndSelect(server);
				selected = server;
			} catch (error) {
				if (!selected) throw error;
				// The one from before is still there to share in.
				tellFailure(error, i18n.t('Request_failed'));
				yield put(appStart({ root: RootEnum.ROOT_SHARE_EXTENSION }));
			}
			yield put(appReady());
			server = yield* nextWorkspace(selected);
		}
	} catch (error) {
		log(error);
		// Without this the user would go on waiting for what can't be shared.
		yield* leave();
	} finally {
		if (arrival) yield cancel(arrival);
		// Only what has not been sent is still there.
		const { params } = yield* appSelector(state => state.share);
		forgetSharedFiles(params.mediaUris);
		yield put(shareSetParams({}));
	}
}

/** Meanwhile the user sees that it is coming, and can give it up. */
function* receive(content: SharedContent): SagaIterator {
	yield* run(waitForSharedFiles, content.mediaUris);
	// There may be a screen lock before it.
	yield* until(({ app }) => app.root === RootEnum.ROOT_SHARE_EXTENSION);
	const read = yield* run(readSharedFiles, content.mediaUris);
	yield* show(content, read);
	// This ends with it.
	if (!content.text && !read.files.length) yield put(appStart({ root: RootEnum.ROOT_INSIDE }));
}

/** What has come, and what hasn't. */
function* show({ text, mediaUris }: SharedContent, read: SharedFiles): SagaIterator {
	forgetSharedFiles(mediaUris, read.files);
	yield put(shareSetParams({ text, mediaUris: read.files.map(({ path }) => path).join() }));
	if (read.missing.length) showErrorAlert(faultOf(read), i18n.t('Oops'));
}

const faultOf = ({ missing }: SharedFiles): string =>
	i18n.t('Shared_files_unreadable', { names: joinTexts('list', ...missing) });

function* leave(): SagaIterator {
	yield put(appStart({ root: RootEnum.ROOT_LOADING }));
	yield put(appInit());
}

/**
 * Waits until the user has chosen another workspace, or has left. One whose login has expired first has them sign in again:
 * they still want to share what they have come with.
 */
function* nextWorkspace(server: string): SagaIterator<string | null> {
	const person = signedInPerson(server);
	const { picked, signedOut } = yield race({
		picked: take(SHARE.SELECT_SERVER),
		signedOut: take(LOGOUT),
		barred: call(leaveWhenBarred),
		left: take(leavesSharing)
	});
	if (picked) return (picked as ReturnType<typeof shareSelectServer>).server;
	if (!signedOut?.forcedByServer) return null;
	const isBack = yield* stays(server, state => isInside(server)(state) && isLoginReady(), person);
	return isBack ? server : null;
}

/** The rooms list says what has to be done first. */
function* leaveWhenBarred(): SagaIterator {
	yield* until(isBarred);
	yield put(appStart({ root: RootEnum.ROOT_INSIDE }));
}

/** What is remembered of a workspace may be out of date until it has answered. */
const isBarred = (state: RootState): boolean =>
	state.app.root === RootEnum.ROOT_SHARE_EXTENSION && state.server.connected && !mayEnterRooms(state);

const leavesSharing = ({ type, root }: { readonly type: string; readonly root?: RootEnum }): boolean =>
	type === APP.START && root !== RootEnum.ROOT_SHARE_EXTENSION && root !== RootEnum.ROOT_LOADING_SHARE_EXTENSION;
