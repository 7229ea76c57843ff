// A day is long.
jest.setTimeout(300_000);

/**
 * An ear for what the app reports or logs, which a released app silences. On a busy machine both sides may say nothing for
 * seconds, and a connection then counts as lost.
 */
jest.mock('@/platform/crashReporting', () => ({
	setReporter() {},
	setCrashReporting() {},
	recordError: error =>
		error.message === 'Workspace_out_of_reach' || global.__device.reported.push(error.stack ?? String(error))
}));
jest.mock('@/platform/consoleOutput', () => ({ silenceConsole() {}, muteConsoleTiming() {} }));
// The tests wait by themselves for what changes, and "Aborted" is how a request ends that the app has cancelled.
const { error } = console;
console.error = (...parts) => /not wrapped in act|^Error: Aborted$/.test(parts[0]) || error(...parts);
console.warn = () => {};
