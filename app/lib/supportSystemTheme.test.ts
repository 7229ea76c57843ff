// Each row loads the module afresh with its own mocked version; "10" must count as later than "9".
test.each([
	['9', false],
	['10', true],
	['14.1', true]
])('system version %s has a scheme to follow: %p', (systemVersion, expected) => {
	jest.resetModules();
	jest.doMock('@/platform/device', () => ({ systemVersion }));
	const { supportSystemTheme }: typeof import('./supportSystemTheme') = require('./supportSystemTheme');
	expect(supportSystemTheme()).toBe(expected);
});
