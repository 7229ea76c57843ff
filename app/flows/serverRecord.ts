/** Asks a workspace about itself and keeps what it says. */
import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import database from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import { storeRecords } from '@/database/storeRecords';
import { SERVERS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { disconnect } from '@/services/session/connect';
import { getServerInfo, getWebsocketInfo, type ServerInfo } from '@/services/session/serverInfo';
import { checkSupportedVersions } from '@/services/session/supportedVersions/checkSupportedVersions';
import { serverFailure } from '@/store/actions/server';
import { setSupportedVersions } from '@/store/actions/supportedVersions';
import { appSelector } from '@/store/appSelector';
import type { SupportedVersionsState } from '@/store/types';
import { run } from './run';

/**
 * Gives the workspace's record, or nothing after a failure that the user has been told about. Without `raiseError` the
 * workspace may be out of reach as long as it is known.
 */
export function* getServerInfoSaga({
	server,
	raiseError = true
}: {
	readonly server: string;
	readonly raiseError?: boolean;
}): SagaIterator<Server | null> {
	const controller = new AbortController();
	const { signal } = controller;
	try {
		const info = yield* run(getServerInfo, server, signal);
		if (raiseError) {
			const answer = info.success ? yield* run(getWebsocketInfo, { server, signal }) : info;
			if (!answer.success) {
				yield put(serverFailure(answer.message));
				return null;
			}
		}
		if (info.success) yield call(upsertServer, server, info);
		const record = yield* run(getServerById, server);
		if (!record) throw new Error('Server not found');
		yield* showSupport(record);
		// There is nothing more to do in a workspace for which the app is the wrong one.
		const { status } = yield* appSelector(state => state.supportedVersions);
		if (status === 'expired' && currentWorkspace()?.server === server) disconnect().catch(log);
		return record;
	} catch (error) {
		log(error);
		yield put(serverFailure());
		return null;
	} finally {
		controller.abort();
	}
}

/** Tells the screens whether the app goes with the workspace's version, as far as that is known. */
export function* showSupport(record: Server | null): SagaIterator {
	const { supportedVersions, version: serverVersion } = record ?? {};
	const support = serverVersion ? checkSupportedVersions({ supportedVersions, serverVersion }) : SUPPORTED;
	yield put(setSupportedVersions(support));
}

const SUPPORTED: SupportedVersionsState = { status: 'supported' };

async function upsertServer(server: string, info: Extract<ServerInfo, { success: true }>): Promise<void> {
	const { supportedVersions } = info;
	const record = {
		version: getServerVersion(info.version),
		...(supportedVersions && { supportedVersions, supportedVersionsUpdatedAt: new Date() })
	};
	await storeRecords(database.servers.get(SERVERS_TABLE), { records: [record], idOf: () => server });
}

const SEMANTIC_VERSION = /^\d+\.\d+\.\d+(?:-[\dA-Za-z.-]+)?(?:\+[\dA-Za-z.-]+)?$/;

/** Strangers are often told the first two numbers only. */
export function getServerVersion(text: string): string {
	if (SEMANTIC_VERSION.test(text)) return text;
	const [found] = /\d+(?:\.\d+){0,2}/.exec(text) ?? [];
	if (!found) throw new Error('Server version not found');
	return [...found.split('.'), '0', '0'].slice(0, 3).join('.');
}
