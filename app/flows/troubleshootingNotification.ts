/** Finds out whether the user would miss notifications, and why. */
import type { SagaIterator } from 'redux-saga';
import { put } from 'redux-saga/effects';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log from '@/lib/log';
import { areNotificationsAllowed } from '@/platform/push';
import { pushInfo } from '@/server/calls/push';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { notePushes } from '@/services/session/push';
import { setTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { TROUBLESHOOTING_NOTIFICATION } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { run } from './run';
import { takeLatest } from './takeLatest';

export function* troubleshootingNotification(): SagaIterator {
	// Asking again while a check is under way cancels that check, so its result is not stored.
	yield takeLatest(TROUBLESHOOTING_NOTIFICATION.INIT, checkNotifications);
}

function* checkNotifications(): SagaIterator {
	const version = yield* appSelector(state => state.server.version);
	const isAtLeast = (first: string) => compareServerVersion(version, 'greaterThanOrEqualTo', first);
	const deviceNotificationEnabled = yield* run(isAllowed);
	// A workspace before 6.5.0 is not asked at all and counts as having no gateway.
	const gateway = isAtLeast('6.5.0') ? yield* run(askForGateway) : NO_GATEWAY;
	// A missing gateway is an issue from 6.6.0 on. With notifications allowed and the gateway off,
	// 6.5.0 gives no issue and 6.6.0 gives one.
	yield put(
		setTroubleshootingNotification({
			deviceNotificationEnabled,
			...gateway,
			issuesWithNotifications: !deviceNotificationEnabled || (isAtLeast('6.6.0') && !gateway.pushGatewayEnabled)
		})
	);
}

interface Gateway {
	readonly pushGatewayEnabled: boolean;
	readonly defaultPushGateway: boolean;
}

/**
 * Stands for a workspace that is too old, one that answers without success and a request that
 * fails alike.
 */
const NO_GATEWAY: Gateway = { pushGatewayEnabled: false, defaultPushGateway: false };

/**
 * A failure counts as not allowed, so the check goes on and reports an issue.
 */
async function isAllowed(): Promise<boolean> {
	try {
		return await areNotificationsAllowed();
	} catch (error) {
		log(error);
		return false;
	}
}

async function askForGateway(): Promise<Gateway> {
	try {
		const workspace = connectedWorkspace();
		const { success, pushGatewayEnabled = false, defaultPushGateway = false } = await pushInfo(workspace);
		if (!success) return NO_GATEWAY;
		// Noted only after a successful answer, so a failed request leaves the earlier note alone.
		// The server is the one that was asked, even if the user has moved on meanwhile.
		notePushes(workspace.server, pushGatewayEnabled);
		return { pushGatewayEnabled, defaultPushGateway };
	} catch (error) {
		log(error);
		return NO_GATEWAY;
	}
}
