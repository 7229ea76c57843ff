/**
 * Errors that somebody should look into. They go to the reporter that the build sets; without one they go
 * nowhere, and never to the console, where they could show what people wrote.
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
	if (isOn) reporter?.(error);
}
