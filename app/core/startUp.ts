import { onNothingStored } from '@/database/notes';
import { onDamagedDatabase } from '@/database/openDatabase';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { parseDeepLinking } from '@/lib/addresses/deepLinks';
import log, {
	getAllowAnalyticsEvents,
	getAllowCrashReport,
	sxDiag,
	toggleAnalyticsEventsReport,
	toggleCrashErrorsReport
} from '@/lib/log';
import { getInitialMediaCallEvents, type MediaCallEventsAdapters } from '@/notifications/mediaCallEvents';
import { initializePushNotifications, onNotification } from '@/notifications/push';
import { getInitialNotification } from '@/notifications/videoConfActions';
import { takeLaunchLink } from '@/platform/links';
import { followBegunLogin } from '@/services/session/externalLogin';
import { finishLeaving } from '@/services/session/logout';
import { recoverWorkspaces } from '@/services/session/recoverWorkspaces';
import { appInit, appInitLocalSettings } from '@/store/actions/app';
import { deepLinkingOpen, deepLinkingOpenCall } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';

/** Decides what the app starts with. Whatever opened it goes first; without that it takes up the last session. */
export async function init(): Promise<void> {
	onDamagedDatabase(() => showErrorAlert(i18n.t('Stored_data_damaged'), i18n.t('Oops')));
	onNothingStored(() => showErrorAlert(i18n.t('Nothing_can_be_stored')));
	await finishLeaving().catch(log);
	await recoverWorkspaces().catch(log);
	store.dispatch(appInitLocalSettings());
	followBegunLogin();

	const notification = await initializePushNotifications().catch(log);
	if (notification && 'configured' in notification) {
		// The window has been made anew while the app went on running: it has its root already. A link may have done that.
		const link = await takeLaunchLink().catch(() => null);
		const { root, ready } = store.getState().app;
		if (link) store.dispatch(deepLinkingOpen(parseDeepLinking(link)));
		else if (!root && !ready) store.dispatch(appInit());
		return sxDiag('init', 'started before');
	}
	if (notification) {
		onNotification(notification);
		return sxDiag('init', 'notification');
	}

	if (await getInitialNotification()) {
		store.dispatch(appInit());
		return sxDiag('init', 'conference call');
	}

	if (await getInitialMediaCallEvents(getMediaCallEventsAdapters())) return sxDiag('init', 'voice call');

	const link = await takeLaunchLink().catch(() => null);
	// The flow tells the user of a link that leads nowhere.
	store.dispatch(link ? deepLinkingOpen(parseDeepLinking(link)) : appInit());
	sxDiag('init', link ? 'link' : 'last session');
}

/** Nothing is reported before the user's choice is known, nor when it can't be read. */
export function initCrashReport(): void {
	getAllowCrashReport().then(toggleCrashErrorsReport).catch(log);
	getAllowAnalyticsEvents().then(toggleAnalyticsEventsReport).catch(log);
}

export function getMediaCallEventsAdapters(): MediaCallEventsAdapters {
	return {
		getActiveServerUrl: () => store.getState().server.server,
		onOpenCall: call => {
			store.dispatch(deepLinkingOpenCall(call));
		}
	};
}
