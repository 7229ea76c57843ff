/*
 * Checks which address openLink hands on and by which way, with openUrl and the in-app browser
 * both mocked. A test puts the browser choice into UserPreferences, calls openLink and then reads
 * the mocks to see who received the link. The cases cover rewritten addresses, the fallback after
 * a failure and refused schemes.
 */
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { DEFAULT_BROWSER_KEY } from '@/lib/storageKeys';
import { openInAppBrowser } from '@/platform/inAppBrowser';
import { openUrl } from '@/platform/links';
import { themes } from '@/theme/colors';
import { openLink } from './openLink';

jest.mock('@/lib/log');
jest.mock('@/platform/inAppBrowser');
jest.mock('@/platform/links');

const opened = jest.mocked(openUrl);

beforeEach(() => {
	jest.resetAllMocks();
	// The reset also strips return values, and openLink's fallback calls .catch on what openUrl
	// returns, so the mock must give a promise again.
	opened.mockResolvedValue();
	UserPreferences.removeItem(DEFAULT_BROWSER_KEY);
});

test.each([
	[undefined, 'example.org/a', 'https://example.org/a'],
	['systemDefault:', 'https://example.org', 'https://example.org'],
	['Chrome:', 'https://example.org', 'googlechromes://example.org'],
	['Chrome', 'http://example.org', 'googlechrome://example.org'],
	['Firefox', 'https://example.org', 'firefox://open-url?url=https://example.org'],
	['Brave', 'https://example.org', 'brave://open-url?url=https://example.org'],
	['In_app', 'tel:+49301234', 'tel:+49301234']
])('with the browser %p, %s opens %s', async (browser, url, target) => {
	if (browser) UserPreferences.setString(DEFAULT_BROWSER_KEY, browser);
	await openLink(url);
	expect(opened.mock.calls).toEqual([[target]]);
	expect(openInAppBrowser).not.toHaveBeenCalled();
});

test('the in-app browser wears the colours of the theme, and the system steps in when it fails', async () => {
	UserPreferences.setString(DEFAULT_BROWSER_KEY, 'In_app');
	await openLink('https://example.org', 'dark');
	const { surfaceNeutral, fontSecondaryInfo } = themes.dark;
	expect(openInAppBrowser).toHaveBeenCalledWith('https://example.org', {
		toolbarColor: surfaceNeutral,
		controlsColor: fontSecondaryInfo
	});
	expect(opened).not.toHaveBeenCalled();

	// In_app is still stored, so this call tries the in-app browser first; its single rejection
	// sends the plain address to openUrl.
	jest.mocked(openInAppBrowser).mockRejectedValueOnce(new Error('none'));
	await openLink('https://example.org');
	expect(opened).toHaveBeenCalledWith('https://example.org');
});

test('a link that nothing can open fails quietly', async () => {
	opened.mockRejectedValue(new Error('no app'));
	await openLink('mailto:alice@example.org');
	expect(log).toHaveBeenCalledTimes(1);
});

test.each([
	'javascript:alert(1)',
	' JavaScript:alert(1)',
	'java\tscript\n:alert(1)',
	'\u0001javascript:alert(1)',
	'data:text/html,x',
	'file:///etc/hosts',
	'content://contacts',
	'intent://x#Intent;end'
])('%j is refused', async url => {
	// No browser is stored here, so an accepted link would reach openUrl. Blanks and control
	// characters are dropped before the scheme is matched: 'java\tscript\n:alert(1)' is judged as
	// 'javascript:alert(1)'.
	await openLink(url);
	expect(opened).not.toHaveBeenCalled();
});
