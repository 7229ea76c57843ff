/**
 * Errors that somebody should look into. They go to the reporter that the build sets; without one they go
 * nowhere. The console of a released app never shows them, as they could tell what people wrote.
 */
type CrashReporter = (error: Error) => void;

let reporter: CrashReporter | null = null;
// Until it is known whether the user allows it.
let isOn = false;

export function setReporter(next: CrashReporter | null): void {
	reporter = next;
}

export function setCrashReporting(on: boolean): void {
	isOn = on;
}

export function recordError(error: Error): void {
	if (__DEV__) console.error(error);
	if (isOn) reporter?.(error);
}
