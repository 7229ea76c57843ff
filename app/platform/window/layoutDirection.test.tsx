/** A page load: the modules start from scratch, only what the page has stored stays. */
function start() {
	// Without this, `require` would hand back the loaded module, whose direction was read from
	// storage when it first ran.
	jest.resetModules();
	const direction: typeof import('./layoutDirection') = require('./layoutDirection');
	const native: typeof import('react-native') = require('react-native');
	const { render, screen }: typeof import('@testing-library/react/pure') = require('@testing-library/react/pure');
	return { ...direction, ...native, render, screen };
}

test('a forced direction holds from the next start on, for the page, its styles and its libraries', () => {
	const before = start();
	before.forceRTL(true);
	// Forcing only stores the choice; the running page keeps its direction.
	expect([before.isLayoutRTL(), document.documentElement.dir]).toEqual([false, 'ltr']);

	const { isLayoutRTL, LayoutDirection, I18nManager, View, render, screen } = start();
	expect([isLayoutRTL(), I18nManager.getConstants().isRTL, document.documentElement.dir]).toEqual([true, true, 'rtl']);
	render(
		<LayoutDirection>
			<View testID='badge' style={{ marginStart: 7 }} />
		</LayoutDirection>
	);
	// From right to left the start is the right side, so a `marginStart` of 7 becomes the right
	// margin.
	expect(screen.getByTestId('badge').style.marginRight).toBe('7px');

	// This also leaves left to right in storage, which outlasts the test.
	start().forceRTL(false);
	expect(start().isLayoutRTL()).toBe(false);
});
