/** Creates a channel, a team or a conversation of several people, and opens it. */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put } from 'redux-saga/effects';
import { Encryption } from '@/encryption/Encryption';
import { failureText, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { screenInFront } from '@/lib/navigation/navigationService';
import { toTime } from '@/lib/time';
import { isNetworkLost } from '@/platform/lostNetwork';
import { createGroupChat, createChannel as createNamedRoom, getRoomByTypeAndName } from '@/server/calls/rooms';
import { createTeam } from '@/server/calls/teams';
import { type ConnectedWorkspace, connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { goRoom } from '@/services/rooms/goRoom';
import { storeCreatedRoom } from '@/services/rooms/storeCreatedRoom';
import { knownServerTime } from '@/services/session/serverClock';
import { createChannelFailure, type createChannelRequest, createChannelSuccess } from '@/store/actions/createChannel';
import { CREATE_CHANNEL } from '@/store/actionTypes';
import { toCallFailure } from '@/store/callFailure';
import type { CreatedRoom, NewChannel } from '@/store/types';
import { run } from './run';
import { takeLatest } from './takeLatest';
import { untilSignedIn } from './untilSignedIn';

export function* createChannel() {
	yield takeLatest(CREATE_CHANNEL.REQUEST, handleRequest);
	yield takeLatest(CREATE_CHANNEL.FAILURE, handleFailure);
}

function* handleRequest({ data }: ReturnType<typeof createChannelRequest>): SagaIterator {
	const form = screenInFront();
	const workspace = connectedWorkspace();
	try {
		yield* untilSignedIn(workspace);
		logRequest(data);
		const room = yield* run(createOnce, data, workspace);
		if (!room) throw new Error('The workspace has created no room');
		yield call(storeCreatedRoom, room, workspace.database);
		if (!data.group && data.encrypted) Encryption.encryptSubscription(room.rid).catch(log);
		yield put(createChannelSuccess(room));
		if (workspace.isCurrent() && form.isFocused()) goRoom({ item: room }).catch(log);
	} catch (error) {
		logEvent(data.group ? events.SELECTED_USERS_CREATE_GROUP_F : events.CR_CREATE_F);
		yield put(createChannelFailure(error, isTeam(data)));
	}
}

const isTeam = (data: NewChannel): boolean => !data.group && data.isTeam;

function logRequest(data: NewChannel): void {
	if (data.group) {
		logEvent(events.SELECTED_USERS_CREATE_GROUP);
		return;
	}
	const type = data.isTeam ? String(data.type) : data.type ? 'private' : 'public';
	const { readOnly, broadcast, encrypted } = data;
	logEvent(data.isTeam ? events.CT_CREATE : events.CR_CREATE, {
		type,
		readOnly: String(readOnly),
		broadcast: String(broadcast),
		encrypted: String(encrypted)
	});
}

/** What the user has made so shortly ago is what they mean. */
const JUST_NOW = 120_000;

/** The rooms of whose making the user knows, by their ids. */
const createdIn = keptFor(() => new Set<string>());

/**
 * When a connection breaks before the answer, the workspace may have made the room all the same, and refuse it when the
 * browser or the user asks again.
 */
async function createOnce(data: NewChannel, workspace: ConnectedWorkspace): Promise<CreatedRoom | undefined> {
	const created = createdIn(workspace);
	let room: CreatedRoom | undefined;
	try {
		room = await create(data, workspace);
	} catch (error) {
		room = data.group ? undefined : await findOwnRoom(data, workspace).catch(() => undefined);
		if (!room || created.has(room.rid)) throw error;
	}
	if (room) created.add(room.rid);
	return room;
}

async function findOwnRoom(
	{ name, type, isTeam }: Exclude<NewChannel, { group: true }>,
	workspace: ConnectedWorkspace
): Promise<CreatedRoom | undefined> {
	const room = await getRoomByTypeAndName(type ? 'p' : 'c', name, workspace);
	const now = knownServerTime(workspace.server) ?? Date.now();
	const isOwn = room.u?._id === workspace.user.id && now - toTime(room.ts) < JUST_NOW;
	return isOwn && !!room.teamMain === isTeam ? { ...room, rid: room._id } : undefined;
}

/** Nothing when the user has called it off at a prompt on the way. */
async function create(data: NewChannel, workspace: ConnectedWorkspace): Promise<CreatedRoom | undefined> {
	if (data.group) {
		const { success, room } = await createGroupChat(workspace);
		return success && room ? { ...room, rid: room._id } : undefined;
	}
	if (data.isTeam) {
		const { team } = await createTeam(data, workspace);
		return (
			team && {
				rid: team.roomId,
				name: team.name,
				t: team.type ? 'p' : 'c',
				teamId: team._id,
				teamMain: true,
				// The answer doesn't tell, and what is written before the workspace announces the room must not go out openly.
				encrypted: data.encrypted
			}
		);
	}
	const { channel, group } = await createNamedRoom(data, workspace);
	const room = channel ?? group;
	return room && { ...room, rid: room._id };
}

/** The form's loading overlay has to be gone before the alert comes. */
const ALERT_DELAY = 300;

function* handleFailure({ err, isTeam: concernsTeam }: ReturnType<typeof createChannelFailure>): SagaIterator {
	const workspace = currentWorkspace();
	yield delay(ALERT_DELAY);
	if (!workspace?.isCurrent()) return;
	const title = i18n.t(concernsTeam ? 'Create_Team' : 'Create_Channel');
	showErrorAlertWithEMessage(err, title, explainFailure(err, concernsTeam));
}

/** Those of the workspace's codes that say something to the user. */
const KNOWN_CODES = [
	'room-name-already-exists',
	'error-team-creation',
	'unauthorized',
	'error-duplicate-channel-name',
	'error-invalid-room-name',
	'team-name-already-exists'
] as const;

const knownCode = (code: unknown) => KNOWN_CODES.find(known => known === code);

function explainFailure(thrown: unknown, concernsTeam: boolean): string {
	if (isNetworkLost(thrown)) return failureText(thrown);
	const { data, reason } = toCallFailure(thrown);
	const action = i18n.t(concernsTeam ? 'creating_team' : 'creating_channel');
	const general = i18n.t('There_was_an_error_while_action', { action });
	const { channel_name: name } = (data?.details ?? {}) as { readonly channel_name?: unknown };
	if (data?.errorType && name) {
		const code = knownCode(data.errorType);
		return code ? i18n.t(code, { room_name: String(name) }) : general;
	}
	if (typeof reason === 'string' && reason) return reason;
	const code = knownCode(data?.error);
	if (code) return i18n.t(code);
	return typeof data?.error === 'string' && data.error ? failureText(data.error) : general;
}
