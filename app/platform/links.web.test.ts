/*
 * Checks the page's links against the test window's real address, then the device's module against
 * a mocked native side. The page tests share one window and one set of listeners, so each has to
 * take its link out of the address and remove its listener before the next begins.
 */
import { waitFor } from '@testing-library/dom';
import { Linking } from 'react-native';
import { onLink, openUrl, takeLaunchLink } from './links';
import { holdPage } from './window/pageClose';

const link = 'sorvel://room?host=chat.example&path=channel/general';

test('takes the launch link out of the address, so that it opens only once', async () => {
	window.history.replaceState(null, '', `/?theme=dark&link=${encodeURIComponent(link)}`);
	expect(await takeLaunchLink()).toBe(link);
	expect(window.location.search).toBe('?theme=dark');
	expect(await takeLaunchLink()).toBeNull();
});

test('hands later links to whoever listens', async () => {
	const listener = jest.fn();
	const remove = onLink(listener);
	window.location.hash = `link=${encodeURIComponent(link)}`;
	await waitFor(() => expect(listener.mock.calls).toEqual([[link]]));
	expect(window.location.hash).toBe('');
	remove();
	// This handler is added after the module's own, so once it resolves the module has already
	// seen the change. Without the wait, the count below would pass before anything had happened.
	const changed = new Promise(resolve => window.addEventListener('hashchange', resolve, { once: true }));
	window.location.hash = `link=${encodeURIComponent(link)}`;
	await changed;
	expect(listener).toHaveBeenCalledTimes(1);
	// With no listener left the hash stays untouched, and becomes the launch link.
	expect(await takeLaunchLink()).toBe(link);
});

test('opens web pages beside the app and refuses what would run inside it', async () => {
	const open = jest.spyOn(window, 'open').mockReturnValue(null);
	holdPage(() => true);
	// dispatchEvent returns false once a handler cancels the event, so false means that the page
	// is held.
	const mayLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
	expect(mayLeave()).toBe(false);
	await openUrl('https://chat.example/a?b=c');
	await openUrl('tel:+123');
	// The page stays, but browsers ask about a call as well.
	expect(mayLeave()).toBe(true);
	expect(open.mock.calls).toEqual([
		['https://chat.example/a?b=c', '_blank', 'noopener,noreferrer'],
		['tel:+123', '_self']
	]);
	// The first two parse and fail on their protocol; the last already fails in the URL
	// constructor.
	for (const url of ['javascript:alert(1)', 'data:text/html,x', 'no address'])
		await expect(openUrl(url)).rejects.toThrow();
	expect(open).toHaveBeenCalledTimes(2);
});

test('on a device a link is forgotten once the app has it, so that a restart opens the last session', async () => {
	// Keeps its link until the native shell forgets it.
	let launchedBy: string | null = link;
	jest.spyOn(Linking, 'getInitialURL').mockImplementation(async () => launchedBy);
	const listen = jest.spyOn(Linking, 'addEventListener').mockReturnValue({ remove() {} } as never);
	const forget = () => {
		launchedBy = null;
	};
	// Has to come before the module is loaded, which looks up LaunchLink once, at its top level.
	jest.doMock('./nativeModule', () => ({
		findNativeModule: (name: string) => (name === 'LaunchLink' ? { forget } : null)
	}));
	const device = jest.requireActual<typeof import('./links')>('./links.ts');
	expect([await device.takeLaunchLink(), await device.takeLaunchLink()]).toEqual([link, null]);

	const listener = jest.fn();
	device.onLink(listener);
	launchedBy = 'sorvel://later';
	// Calls the handler that onLink registered; it forgets the link first, so the launch link is
	// null afterwards.
	listen.mock.lastCall?.[1]({ url: launchedBy });
	expect(listener.mock.calls).toEqual([['sorvel://later']]);
	expect(await device.takeLaunchLink()).toBeNull();
});
