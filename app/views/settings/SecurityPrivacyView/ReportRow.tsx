/*
 * Shows one switch for a kind of report and applies the choice in two places: the device's storage
 * and the running reporter. The table holds what differs between the kinds, so the component
 * itself has no branches.
 */
import { useState } from 'react';
import { SwitchRow } from '@/containers/SwitchRow';
import log, {
	events,
	getReportAnalyticsEventsValue,
	getReportCrashErrorsValue,
	logEvent,
	toggleAnalyticsEventsReport,
	toggleCrashErrorsReport
} from '@/lib/log';
import { ANALYTICS_EVENTS_KEY, CRASH_REPORT_KEY } from '@/lib/storageKeys';
import { setItem } from '@/platform/storage/plainKeyValue';

const reports = {
	analytics: {
		title: 'Log_analytics_events',
		testID: 'security-privacy-view-analytics-events',
		event: events.SP_TOGGLE_ANALYTICS_EVENTS,
		key: ANALYTICS_EVENTS_KEY,
		isAllowed: getReportAnalyticsEventsValue,
		allow: toggleAnalyticsEventsReport
	},
	crashes: {
		title: 'Send_crash_report',
		testID: 'security-privacy-view-crash-report',
		event: events.SP_TOGGLE_CRASH_REPORT,
		key: CRASH_REPORT_KEY,
		isAllowed: getReportCrashErrorsValue,
		allow: toggleCrashErrorsReport
	}
} as const;

/** Whether the makers of the app hear of something. The choice is the device's, for all workspaces. */
export function ReportRow({ kind }: { kind: keyof typeof reports }) {
	const { title, testID, event, key, isAllowed, allow } = reports[kind];
	// The getter is handed over uncalled, so React runs it once, when the row first appears.
	const [value, setValue] = useState(isAllowed);
	const change = (next: boolean) => {
		// As long as it is still allowed.
		logEvent(event);
		// A failed write is only logged, and the switch moves all the same.
		setItem(key, JSON.stringify(next)).catch(log);
		// The switch shows what the reporter answers, not what was asked for.
		setValue(allow(next));
	};
	return <SwitchRow title={title} value={value} onChange={change} testID={testID} />;
}
