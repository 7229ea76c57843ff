/*
 * Runs the reporting functions against mocked analytics and crash services, so the tests see what
 * would be handed on. Permissions pass through key-value storage into flags that the `log` module
 * holds. Those flags outlast a test, while recorded calls are cleared before each one.
 */
import { recordEvent, setAnalytics } from '@/platform/analytics';
import { recordError, setCrashReporting } from '@/platform/crashReporting';
import { removeItem, setItem } from '@/platform/storage/plainKeyValue';
import type { EventKey } from './events';
import log, {
	events,
	getAllowAnalyticsEvents,
	getAllowCrashReport,
	getReportAnalyticsEventsValue,
	getReportCrashErrorsValue,
	logEvent,
	toggleAnalyticsEventsReport,
	toggleCrashErrorsReport
} from './log';
import { ANALYTICS_EVENTS_KEY, CRASH_REPORT_KEY } from './storageKeys';

jest.mock('@/platform/analytics');
jest.mock('@/platform/crashReporting');

const consoleError = jest.spyOn(console, 'error').mockImplementation();

// Forgets the calls but keeps the implementations, so `console.error` stays silent.
beforeEach(() => jest.clearAllMocks());

test('only real errors reach crash reporting, and a cancelled request is none', () => {
	const failure = new Error('Aborted by the server');
	// Five values, one report: only the exact message "Aborted" is passed over, so "Aborted by the
	// server" still counts. The other four go to the console.
	for (const value of [failure, new Error('Aborted'), 'text', { status: 500 }, undefined]) log(value);
	expect(jest.mocked(recordError).mock.calls).toEqual([[failure]]);
	expect(consoleError).toHaveBeenCalledTimes(4);
});

test('an event is recorded as given; an unknown name or a failing service does no harm', () => {
	logEvent(events.ROOM_JOIN, { rid: 'a' });
	// The cast gets an unknown key past the type checker; the look-up gives undefined, and
	// `logEvent` returns before recording.
	logEvent(events['SE_GO_NOWHERE' as EventKey]);
	expect(jest.mocked(recordEvent).mock.calls).toEqual([['room_join', { rid: 'a' }]]);

	jest.mocked(recordEvent).mockImplementationOnce(() => {
		throw new Error('no service');
	});
	expect(() => logEvent(events.ROOM_JOIN)).not.toThrow();
});

test('the table knows every key that screens build from a name', () => {
	// `logEvent` drops an unknown name silently, so a gap in the table would otherwise go
	// unnoticed.
	const built = [
		...['LANGUAGE', 'DEFAULTBROWSER', 'THEME', 'PROFILE', 'SECURITYPRIVACY'].map(name => `SE_GO_${name}`),
		...['E2EENCRYPTIONSECURITY', 'SCREENLOCKCONFIG'].map(name => `SP_GO_${name}`),
		...['ROOMINFO', 'ROOMMEMBERS', 'MESSAGESFILES', 'MESSAGESPINNED', 'FORWARDLIVECHAT'].map(name => `RA_GO_${name}`),
		...['ONLINE', 'BUSY', 'AWAY', 'OFFLINE'].map(status => `STATUS_${status}`),
		...['DISABLENOTIFICATIONS', 'EMAILNOTIFICATIONS_F'].map(name => `NP_${name}`),
		'SIDEBAR_GO_ADMINPANEL'
	];
	expect(built.filter(key => !(key in events))).toEqual([]);
	expect(events.RA_GO_ROOMINFO).toBe('ra_go_room_info');
});

test('reporting is allowed until the user forbids it, and each service is switched on its own', async () => {
	expect(await Promise.all([getAllowCrashReport(), getAllowAnalyticsEvents()])).toEqual([true, true]);

	// Opposite values, so that mixing up the two keys would show.
	await setItem(ANALYTICS_EVENTS_KEY, 'false');
	await setItem(CRASH_REPORT_KEY, 'true');
	toggleCrashErrorsReport(await getAllowCrashReport());
	toggleAnalyticsEventsReport(await getAllowAnalyticsEvents());
	expect([getReportCrashErrorsValue(), getReportAnalyticsEventsValue()]).toEqual([true, false]);
	expect(setCrashReporting).toHaveBeenCalledWith(true);
	expect(setAnalytics).toHaveBeenCalledWith(false);

	await Promise.all([ANALYTICS_EVENTS_KEY, CRASH_REPORT_KEY].map(removeItem));
});
