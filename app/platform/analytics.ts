/** What people use in the app. It goes to the reporter that the build sets; without one it goes nowhere. */
interface AnalyticsReporter {
	recordEvent(name: string, parameters?: Record<string, unknown>): void;
	recordScreenView(name: string): void;
}

let reporter: AnalyticsReporter | null = null;
// Until it is known whether the user allows it.
let isOn = false;

export function setReporter(next: AnalyticsReporter | null): void {
	reporter = next;
}

export function setAnalytics(on: boolean): void {
	isOn = on;
}

export function recordEvent(name: string, parameters?: Record<string, unknown>): void {
	if (isOn) reporter?.recordEvent(name, parameters);
}

export function recordScreenView(name: string): void {
	if (isOn) reporter?.recordScreenView(name);
}
