/*
 * Launches the app against a fake store and compares the actions it dispatches with an expected
 * list, order included. Each case decides what the mocked notification and call modules answer,
 * which root the store shows and which link the page's address carries, then awaits `init`. A
 * second test lets two of the steps reject and expects the plain launch. The last one leaves
 * `init` aside and checks when the reporters for crashes and analytics start to hear of anything.
 */
import { waitFor } from '@testing-library/dom';
import log, { events, logEvent } from '@/lib/log';
import { ANALYTICS_EVENTS_KEY } from '@/lib/storageKeys';
import { getInitialMediaCallEvents } from '@/notifications/mediaCallEvents';
import { initializePushNotifications, onNotification } from '@/notifications/push';
import { transformNotificationResponse } from '@/notifications/pushPayload';
import { getInitialNotification } from '@/notifications/videoConfActions';
import * as analytics from '@/platform/analytics';
import * as crashReporting from '@/platform/crashReporting';
import { setItem } from '@/platform/storage/plainKeyValue';
import { finishLeaving } from '@/services/session/logout';
import { appInit, appInitLocalSettings, appStart } from '@/store/actions/app';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import type { AppAction } from '@/store/appAction';
import { RootEnum } from '@/store/enums';
import { type AppStore, initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { init, initCrashReport } from './startUp';

jest.mock('@/notifications/push', () => ({ initializePushNotifications: jest.fn(), onNotification: jest.fn() }));
jest.mock('@/notifications/videoConfActions', () => ({ getInitialNotification: jest.fn() }));
jest.mock('@/notifications/mediaCallEvents', () => ({ getInitialMediaCallEvents: jest.fn() }));
jest.mock('@/services/session/logout', () => ({ finishLeaving: jest.fn(async () => {}) }));

/**
 * One shared object: the table's test recognises the notification case by identity, not by its
 * content.
 */
const opened = transformNotificationResponse({ identifier: '1', title: null, body: null, data: {} });
const link = 'sorvel://room?host=chat.example.org&rid=GENERAL';
/**
 * What `link` has to be parsed into: the word after the scheme gives the kind, the two query
 * parameters give host and rid.
 */
const linkOpened = deepLinkingOpen({ kind: 'room', host: 'chat.example.org', rid: 'GENERAL' });

/**
 * What one launch finds. A field left out makes its mock resolve to undefined or false, gives the
 * store no root, or leaves the address without a link.
 */
interface Launch {
	push?: typeof opened | { configured: true };
	root?: RootEnum;
	conferenceCall?: boolean;
	voiceCall?: boolean;
	link?: string;
}

// The expected lists omit the local settings, which come first in every case. The rows also fix
// who wins: an opened notification beats a conference call and a link, and either kind of call
// beats a link. An empty list means that nothing may follow the local settings.
test.each<[string, Launch, AppAction[]]>([
	['nothing', {}, [appInit()]],
	['a link', { link }, [linkOpened]],
	['a link to nowhere', { link: 'sorvel://nowhere' }, [deepLinkingOpen(null)]],
	['a notification, whatever else there is', { push: opened, conferenceCall: true, link }, []],
	['a new window while there is no root', { push: { configured: true } }, [appInit()]],
	['a new window of the running app', { push: { configured: true }, root: RootEnum.ROOT_INSIDE }, []],
	['a link that opens a new window of the running app', { push: { configured: true }, link }, [linkOpened]],
	['an answered conference call', { conferenceCall: true, link }, [appInit()]],
	['an answered voice call', { voiceCall: true, link }, []]
])('starts from %s', async (_, launch, expected) => {
	// The store has to be in place before `init` runs, since the dispatched actions are caught
	// there.
	const dispatched = recordActions(launch.root);
	jest.mocked(initializePushNotifications).mockResolvedValue(launch.push);
	jest.mocked(getInitialNotification).mockResolvedValue(!!launch.conferenceCall);
	jest.mocked(getInitialMediaCallEvents).mockResolvedValue(!!launch.voiceCall);
	// The link has its own `?` and `&`. Unencoded, `&rid=GENERAL` would become a parameter of the
	// page instead of the link. Without a link the address goes back to `/`, or the one from the
	// case before would still be there.
	window.history.replaceState(null, '', launch.link ? `/?link=${encodeURIComponent(launch.link)}` : '/');

	await init();

	expect(dispatched).toEqual([appInitLocalSettings(), ...expected]);
	// This launch dispatches nothing more for the notification, so the handler's call is what
	// shows that it wasn't lost.
	if (launch.push === opened) expect(onNotification).toHaveBeenCalledWith(opened);
});

test('a device without notifications, and whose storage fails, starts all the same', async () => {
	const dispatched = recordActions();
	jest.mocked(finishLeaving).mockRejectedValueOnce(new Error('The disk is full'));
	jest.mocked(initializePushNotifications).mockRejectedValue(new Error('No such module'));
	jest.mocked(getInitialNotification).mockResolvedValue(false);
	jest.mocked(getInitialMediaCallEvents).mockResolvedValue(false);
	window.history.replaceState(null, '', '/');
	// Silences two calls. A third error would reach the real console.
	jest
		.spyOn(console, 'error')
		.mockImplementationOnce(() => {})
		.mockImplementationOnce(() => {});

	await init();

	expect(dispatched).toEqual([appInitLocalSettings(), appInit()]);
});

test('nothing is reported before the user is known to allow it', async () => {
	const reported: unknown[] = [];
	const report = (value: unknown) => reported.push(value);
	// Both reporters fill the same list, so one empty list proves that both were silent.
	crashReporting.setReporter(report);
	analytics.setReporter({ recordEvent: report, recordScreenView: report });
	await setItem(ANALYTICS_EVENTS_KEY, 'false');
	const failure = new Error('at launch');

	log(failure);
	logEvent(events.ROOM_JOIN);
	expect(reported).toEqual([]);

	initCrashReport();
	// `initCrashReport` isn't awaited, so every attempt logs the failure again until one gets
	// through. The list may therefore hold it more than once.
	await waitFor(() => {
		log(failure);
		expect(reported).toContain(failure);
	});
	// The stored 'false' keeps events out even now that errors are reported.
	logEvent(events.ROOM_JOIN);
	expect(reported).not.toContain(events.ROOM_JOIN);
});

function recordActions(root?: RootEnum): AppAction[] {
	const dispatched: AppAction[] = [];
	// The state is computed once and stays as it is: actions are recorded but not reduced, so
	// whatever runs during the launch sees the same root from start to end.
	const state = rootReducer(undefined, root ? appStart({ root }) : appInit());
	initStore({ getState: () => state, dispatch: action => dispatched.push(action) } as Partial<AppStore> as AppStore);
	// The caller gets the live list, still empty here, which fills as the launch dispatches.
	return dispatched;
}
