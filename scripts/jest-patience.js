const { configure } = require('@testing-library/dom');

// While working, a red test is to show soon. The full run may meet a busy machine, which mustn't fail it: what is to appear
// has more time there, and a second try, whose reason is shown.
const isFullRun = process.env.FULL_TEST_RUN === 'true';

configure({
	asyncUtilTimeout: isFullRun ? 20_000 : 3_000,
	// What is spoken stands on the screen, too, and is looked for there.
	defaultIgnore: 'script, style, #announcements, #announcements *'
});
if (isFullRun) jest.retryTimes(1, { logErrorsBeforeRetry: true });

// A busy machine, not a hanging test.
jest.setTimeout(isFullRun ? 240_000 : 60_000);

// Errors that the app catches say why a test fails. Beside a green one nobody wants to read them.
const { error } = console;
globalThis.__caughtErrors = [];
console.error = (...parts) =>
	parts.length === 1 && typeof parts[0] !== 'string' ? globalThis.__caughtErrors.push(parts[0]) : error(...parts);
