/**
 * Failures go to crash reporting and use of the app to analytics, as far as the user allows it. Both
 * services keep that permission themselves; the flags here are what the settings screen shows.
 */
import { recordEvent, recordScreenView, setAnalytics } from '@/platform/analytics';
import { recordError, setCrashReporting } from '@/platform/crashReporting';
import { getItem } from '@/platform/storage/plainKeyValue';
import type { EventName } from './events';
import { ANALYTICS_EVENTS_KEY, CRASH_REPORT_KEY } from './storageKeys';
import { parseJson } from './text';

export { events } from './events';

let reportCrashErrors = true;
let reportAnalyticsEvents = true;

export default function log(error: unknown): void {
	// "Aborted" is how a request ends that the app itself has cancelled.
	if (error instanceof Error && error.message !== 'Aborted') recordError(error);
	else console.error(error);
}

/** A name that the table lacks, as a key built from a route's name may give, records nothing. */
export function logEvent(name: EventName | undefined, parameters?: Record<string, unknown>): void {
	if (!name) return;
	try {
		recordEvent(name, parameters);
	} catch {
		// No act of the user may fail because it couldn't be counted.
	}
}

export function setCurrentScreen(route: string): void {
	recordScreenView(route);
}

export function toggleCrashErrorsReport(on: boolean): boolean {
	setCrashReporting(on);
	reportCrashErrors = on;
	return on;
}

export function toggleAnalyticsEventsReport(on: boolean): boolean {
	setAnalytics(on);
	reportAnalyticsEvents = on;
	return on;
}

export const getReportCrashErrorsValue = (): boolean => reportCrashErrors;
export const getReportAnalyticsEventsValue = (): boolean => reportAnalyticsEvents;

export const getAllowCrashReport = (): Promise<boolean> => isAllowed(CRASH_REPORT_KEY);
export const getAllowAnalyticsEvents = (): Promise<boolean> => isAllowed(ANALYTICS_EVENTS_KEY);

async function isAllowed(key: string): Promise<boolean> {
	const stored = await getItem(key);
	return stored === null || Boolean(parseJson(stored));
}

/** Marks which workspace version was settled on. Nothing listens to it in this build. */
export function logServerVersion(_version: string): void {}

/**
 * Marks a step of the session. The texts carry tokens, addresses and people's names, so this build
 * neither writes nor keeps nor sends them.
 */
export function sxDiag(_tag: string, _text: string): void {}
