/**
 * Opens the user's own keys after each login. Without them no encrypted room can be read; they are made once, kept by the
 * workspace under the user's encryption password, and asked for on every further device.
 */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, take } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import UserPreferences from '@/database/userPreferences';
import { Encryption } from '@/encryption/Encryption';
import { decodePrivateKey } from '@/encryption/privateKey';
import { forgetOutdatedPassword } from '@/encryption/userKeys';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { E2E_BANNER_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { E2E_RANDOM_PASSWORD_KEY } from '@/lib/storageKeys';
import { inTime, TooLateError } from '@/lib/waits/withLimit';
import { e2eFetchMyKeys } from '@/server/calls/encryption';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { readMessages } from '@/services/messages/reading/readMessages';
import { type encryptionDecodeKey, encryptionDecodeKeyFailure, encryptionSet } from '@/store/actions/encryption';
import { ENCRYPTION, SETTINGS } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { isRefusal } from '@/store/callFailure';
import { run } from './run';
import { takeLatest, takeLatestUntil } from './takeLatest';

/** What has begun ends with the user's stay: it would bring the keys back to a device that has just forgotten them. */
export function* encryption() {
	yield takeLatestUntil(ENCRYPTION.INIT, [ENCRYPTION.STOP], handleEncryptionInit);
	yield takeLatestUntil(ENCRYPTION.DECODE_KEY, [ENCRYPTION.STOP], handleEncryptionDecodeKey);
	yield takeLatest(ENCRYPTION.STOP, handleEncryptionStop);
}

type MyKeys = Awaited<ReturnType<typeof e2eFetchMyKeys>>;

/** In milliseconds, of somebody who has typed their password. */
const PATIENCE = 15_000;

/** An outage that lasts longer breaks the connection too, and ends with another login. */
const PAUSES = [1000, 10_000, 60_000];

function* handleEncryptionInit(): SagaIterator {
	const workspace = connectedWorkspace();
	yield* untilEnabled(workspace);
	for (const pause of [...PAUSES, undefined]) {
		try {
			return yield* openKeys(workspace);
		} catch (error) {
			if (!pause || isRefusal(error)) throw error;
			log(error);
			yield delay(pause);
		}
	}
}

/** After the first login in a workspace its settings may be yet to come, and an administrator may change them later. */
function* untilEnabled({ server }: ConnectedWorkspace): SagaIterator {
	const record = yield* run(getServerById, server);
	if (record?.E2E_Enable) return;
	while (!(yield* appSelector(state => state.settings.E2E_Enable))) yield take([SETTINGS.ADD, SETTINGS.UPDATE]);
}

function* openKeys(workspace: ConnectedWorkspace): SagaIterator {
	let keys = yield* run(fetchKeys, workspace);
	if (!keys.privateKey) {
		yield call([Encryption, Encryption.createKeys], workspace);
		// Of two devices that begin at the same time, the workspace keeps the first one's pair.
		keys = yield* run(fetchKeys, workspace);
	}
	const isOpen =
		(yield* run(() => Encryption.loadKeys(workspace, keys.publicKey))) ||
		(yield* run(openWithMadePassword, workspace, keys.privateKey));
	if (!isOpen) {
		yield put(encryptionSet(false, E2E_BANNER_TYPE.REQUEST_PASSWORD));
		return;
	}
	yield* run(forgetOutdatedPassword, workspace, keys.privateKey);
	yield* announceKeys(workspace);
	Encryption.initialize(workspace);
}

/** A session that the workspace has ended has left it, when the user hadn't saved it yet. */
async function openWithMadePassword(workspace: ConnectedWorkspace, locked = ''): Promise<boolean> {
	const { server, user } = workspace;
	const password = UserPreferences.getString(`${server}-${E2E_RANDOM_PASSWORD_KEY}`);
	if (!password || !locked) return false;
	try {
		await Encryption.persistKeys(workspace, await decodePrivateKey(locked, password, user.id ?? ''));
		return true;
	} catch (error) {
		log(error);
		return false;
	}
}

/**
 * With the keys of this device its encrypted rooms can be shown before the login, and without a connection. Whether the
 * workspace holds the same keys turns out after the login.
 */
export function* openStoredKeys(workspace: ConnectedWorkspace): SagaIterator {
	try {
		const { E2E_Enable: isEnabled } = yield* appSelector(state => state.settings);
		if (isEnabled && (yield* run(() => Encryption.loadKeys(workspace)))) yield* announceKeys(workspace);
	} catch (error) {
		log(error);
	}
}

function* announceKeys({ server }: ConnectedWorkspace): SagaIterator {
	const unsaved = UserPreferences.getString(`${server}-${E2E_RANDOM_PASSWORD_KEY}`);
	yield put(encryptionSet(true, unsaved ? E2E_BANNER_TYPE.SAVE_PASSWORD : ''));
}

/** Rejects when the answer doesn't tell: new keys would take the place of the user's real ones. */
async function fetchKeys(workspace: ConnectedWorkspace): Promise<MyKeys> {
	const keys = await e2eFetchMyKeys(workspace);
	if (!keys.success) throw new Error('The workspace has not said which keys it holds');
	return keys;
}

function* handleEncryptionStop(): SagaIterator {
	yield put(encryptionSet());
	Encryption.stop();
}

function* handleEncryptionDecodeKey({ password }: ReturnType<typeof encryptionDecodeKey>): SagaIterator {
	const workspace = connectedWorkspace();
	let keys: MyKeys;
	try {
		keys = yield* run(() => inTime(PATIENCE, () => fetchKeys(workspace)));
	} catch (error) {
		// That says nothing about the password, and whoever doubts it may throw their keys away.
		tellFailure(error, error instanceof TooLateError ? i18n.t('Request_failed') : undefined);
		return;
	}
	try {
		const privateKey = yield* run(decodePrivateKey, keys.privateKey ?? '', password, workspace.user.id ?? '');
		yield call([Encryption, Encryption.persistKeys], workspace, privateKey);
		// Whoever knows the password has saved it; one that this device has made belongs to another pair.
		UserPreferences.removeItem(`${workspace.server}-${E2E_RANDOM_PASSWORD_KEY}`);
		yield put(encryptionSet(true));
		Encryption.initialize(workspace);
		// Nobody could read it before, so its messages stayed unread.
		const { subscribedRoom } = yield* appSelector(state => state.room);
		if (subscribedRoom) yield call(readMessages, subscribedRoom, workspace);
	} catch (error) {
		log(error);
		yield put(encryptionDecodeKeyFailure());
	}
}
