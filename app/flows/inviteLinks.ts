/** Links that let people into a room: those that the user has been given, and those that the user hands out. */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put } from 'redux-saga/effects';
import { showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { screenInFrontOrFirst } from '@/lib/navigation/navigationService';
import { findOrCreateInvite, inviteToken, validateInviteToken } from '@/server/calls/invites';
import { wasDone } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { goRoom } from '@/services/rooms/goRoom';
import {
	inviteLinksClear,
	type inviteLinksCreate,
	inviteLinksFailure,
	type inviteLinksRequest,
	inviteLinksSetInvite,
	inviteLinksSuccess
} from '@/store/actions/inviteLinks';
import { INVITE_LINKS } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { run } from './run';
import { takeLatest, takeLatestUntil } from './takeLatest';

export function* inviteLinks() {
	// A further invitation waits for its login, and isn't to be forgotten when the one before comes to its end.
	yield takeLatestUntil(INVITE_LINKS.REQUEST, [INVITE_LINKS.SET_TOKEN], handleRequest);
	yield takeLatest(INVITE_LINKS.FAILURE, handleFailure);
	yield takeLatest(INVITE_LINKS.CREATE, handleCreateInviteLink);
}

/** Until then the room has come over the stream, and a session that has just begun has its screens. */
const ROOM_DELAY = 1000;

function* handleRequest({ token }: ReturnType<typeof inviteLinksRequest>): SagaIterator {
	const workspace = connectedWorkspace();
	const screen = screenInFrontOrFirst();
	try {
		const { valid } = yield* run(validateInviteToken, token, workspace);
		if (!valid) throw new Error('The invitation is no longer valid');
		const { success, room } = yield* run(inviteToken, token, workspace);
		if (!success) throw new Error('The invitation was refused');
		if (room) {
			yield delay(ROOM_DELAY);
			if (workspace.isCurrent() && screen.isFocused()) yield call(goRoom, { item: room });
		}
		yield put(inviteLinksSuccess());
	} catch (error) {
		// Who has gone on to another workspace is not to wonder there.
		yield put(workspace.isCurrent() ? inviteLinksFailure() : inviteLinksClear());
		log(error);
	}
}

function* handleFailure(): SagaIterator {
	yield call(showErrorAlert, i18n.t('Invalid_or_expired_invite_token'), i18n.t('Oops'));
}

function* handleCreateInviteLink({ rid }: ReturnType<typeof inviteLinksCreate>): SagaIterator {
	const workspace = connectedWorkspace();
	const { days, maxUses } = yield* appSelector(state => state.inviteLinks);
	try {
		const reply = yield* run(findOrCreateInvite, { rid, days, maxUses }, workspace);
		if (reply.success === false) throw { data: reply };
		if (!wasDone(reply) || !workspace.isCurrent()) return;
		const { url = '', expires, maxUses: limit = 0, uses = 0 } = reply;
		yield put(inviteLinksSetInvite({ rid, url, expires: expires ?? '', maxUses: limit, uses }));
	} catch (error) {
		log(error);
		if (!workspace.isCurrent()) return;
		const action = i18n.t('creating_invite');
		showErrorAlertWithEMessage(error, i18n.t('There_was_an_error_while_action', { action }));
	}
}
