/*
 * Checks both ways in which entries reach a page's storage: the script, run here against the
 * test's own `localStorage`, and the messages between the view and its frame.
 */
import { render, screen } from '@testing-library/react';
import { storageScript } from './pageStorage';
import { WebView } from './WebView';

/**
 * The quotes, the line break and the backslash would end or change a string in the script if they
 * weren't written into it as JSON.
 */
const entries = { token: `"'</script>\n\\`, name: 'alice' };

test.each([
	[window.location.origin, entries],
	['https://chat.example', {}]
])('the script leaves its entries only in pages of the workspace: %s', (origin, left) => {
	localStorage.clear();
	new Function(storageScript({ origin, entries }))();
	expect({ ...localStorage }).toEqual(left);
});

test('a page gets only what is meant for its site, and can only speak for that', () => {
	const onNavigate = jest.fn();
	const storage = { origin: 'https://chat.example', entries };
	render(<WebView url='https://chat.example/admin' title='Admin panel' storage={storage} onNavigate={onNavigate} />);
	const page = screen.getByTitle<HTMLIFrameElement>('Admin panel').contentWindow as Window;
	const answer = jest.spyOn(page, 'postMessage').mockImplementation(() => {});
	const say = (data: unknown, origin: string, source: Window | null = page) =>
		window.dispatchEvent(new MessageEvent('message', { data, origin, source }));

	say({ wantsStorage: true }, 'https://elsewhere.example');
	// The right site but the wrong sender: the message comes from the test's own window, not from
	// the frame.
	say({ wantsStorage: true }, 'https://chat.example', window);
	expect(answer).not.toHaveBeenCalled();
	say({ wantsStorage: true }, 'https://chat.example');
	expect(answer.mock.calls).toEqual([[{ storage: entries }, 'https://chat.example']]);

	const pageAddress = 'https://chat.example/_saml?token=1';
	// The address lies in the workspace, but its sender doesn't: it doesn't begin with the
	// sender's origin, so `onNavigate` must not hear of it.
	say({ pageAddress }, 'https://elsewhere.example');
	say({ pageAddress }, 'https://chat.example');
	expect(onNavigate.mock.calls).toEqual([[pageAddress]]);
});
