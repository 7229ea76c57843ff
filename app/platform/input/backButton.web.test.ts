/*
 * Presses Escape and the browser's back button against the one chain of handlers and reads from
 * `asked` who was asked, in which order. The chain outlives a test, so each handler added is also
 * noted for removal afterwards.
 */
import { waitFor } from '@testing-library/dom';
import userEvent from '@testing-library/user-event';
import { onBackPress } from './backButton';

const asked: string[] = [];
const removers: (() => void)[] = [];

function addHandler(name: string, handles: boolean): () => void {
	const remove = onBackPress(() => {
		asked.push(name);
		return handles;
	});
	removers.push(remove);
	return remove;
}

afterEach(() => {
	for (const remove of removers.splice(0)) remove();
	asked.length = 0;
});

test('Escape asks the latest handler first and stops at the one that takes the press', async () => {
	addHandler('below', true);
	addHandler('screen', true);
	const removeSheet = addHandler('sheet', false);
	await userEvent.keyboard('{Escape}');
	// The sheet passes the press on and the screen takes it, so "below" is not asked.
	expect(asked).toEqual(['sheet', 'screen']);

	removeSheet();
	await userEvent.keyboard('{Escape}');
	expect(asked).toEqual(['sheet', 'screen', 'screen']);
});

test("the browser's back button asks the same handlers, and leaves when none takes the press", async () => {
	window.history.replaceState(null, '', '/before');
	window.history.pushState(null, '', '/app');
	const remove = addHandler('screen', true);
	// The click makes the page add its extra history entry, which it does only while a handler is
	// registered.
	await userEvent.click(document.body);

	for (const presses of [1, 2]) {
		window.history.back();
		await waitFor(() => expect(asked).toHaveLength(presses));
		// Going back is asynchronous: the page must be on its extra entry again before the next
		// press, or that press would leave /app.
		await waitFor(() => expect(window.history.state).toEqual({ backDepth: 1 }));
	}
	expect(window.location.pathname).toBe('/app');

	remove();
	addHandler('first screen', false);
	window.history.back();
	// From depth 1 the press reaches 0, nobody takes it, and the page goes back one entry more.
	await waitFor(() => expect(window.location.pathname).toBe('/before'));
});
