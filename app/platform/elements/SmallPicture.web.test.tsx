/*
 * Renders small pictures on a page with a replaced fetch and looks at the background image they
 * end up with. The tests cover a second attempt after a failure, drawings that are shown or held
 * back, loading without fetch, and how long the addresses of large copies last.
 */
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { retryMissingPictures } from './missingPictures';
import { SmallPicture } from './SmallPicture';

jest.unmock('./keptPictures.web');

const URI = 'https://chat.example/avatar/bob';
const drawing = (content: string) => `<svg xmlns="http://www.w3.org/2000/svg">${content}</svg>`;

/**
 * Replaces fetch before rendering, as the picture may ask for its data at once. The result's shown
 * reads the style anew at each call, so it can be polled.
 */
function show(uri: string, answer: () => Promise<Response>, mustBeRead = false) {
	const load = jest.fn(answer);
	Object.assign(globalThis, { fetch: load });
	const { container } = render(<SmallPicture uri={uri} mustBeRead={mustBeRead} style={{ width: 36 }} />);
	return { load, shown: () => (container.firstChild as HTMLElement).style.backgroundImage };
}

test('a picture that did not come is asked for once more when there is a connection again', async () => {
	const answers = [new Response('', { status: 429 }), new Response(new Blob(['a'], { type: 'image/png' }))];
	const { load, shown } = show(URI, async () => answers.shift() as Response);
	// Lets the refused answer arrive first; the retry is meant for a picture already known to be
	// missing.
	await act(async () => {});
	expect(load).toHaveBeenCalledTimes(1);
	act(retryMissingPictures);
	await waitFor(() => expect(shown()).toContain('data:image/png;base64,YQ=='));
	// The picture is there by now, so this retry must not ask again: the count stays at two.
	act(retryMissingPictures);
	expect(load).toHaveBeenCalledTimes(2);
});

test.each([
	['plain', drawing('<rect/>'), true],
	['costly', drawing('<use/>'), false]
])('a %s drawing', async (name, text, isShown) => {
	// Each case has an address of its own, so that a result kept for one can't answer for the
	// other.
	const { shown } = show(
		`${URI}/${name}`,
		async () => new Response(text, { headers: { 'content-type': 'image/svg+xml' } })
	);
	// A drawing that is held back gives no sign to wait for, so both cases get the same fixed
	// time.
	await act(() => new Promise(resolve => setTimeout(resolve, 50)));
	expect(!!shown()).toBe(isShown);
});

test('what no page may read is loaded from there, but for other workspaces and what calls itself a drawing', async () => {
	const loading = jest.spyOn(globalThis, 'Image');
	const refuse = () => Promise.reject(new TypeError());
	show('https://a.example/1.svg', refuse);
	show('https://a.example/2', refuse, true);
	show('https://a.example/3', refuse);
	await act(async () => {});
	// Only the third address reaches an Image: the first ends in .svg, and the second was rendered
	// with mustBeRead.
	expect(loading.mock.results.map(({ value }) => value.src)).toEqual(['https://a.example/3']);
});

test('a copy lasts as long as somebody shows it, however large it is', async () => {
	const revokeObjectURL = jest.fn();
	let count = 0;
	// Addresses are counted in the order they are made, so the first picture gets blob:1 and the
	// second blob:2.
	Object.assign(URL, { createObjectURL: () => `blob:${++count}`, revokeObjectURL });
	for (const copy of ['blob:1', 'blob:2']) {
		const picture = new Blob([new Uint8Array(21_000_000)], { type: 'image/png' });
		const { shown } = show(`${URI}/${copy}`, async () => new Response(picture));
		await waitFor(() => expect(shown()).toContain(copy));
	}
	// Both pictures are still on the page, 42 million bytes together, and neither address may be
	// given up.
	expect(revokeObjectURL).not.toHaveBeenCalled();
	cleanup();
	// With nothing shown any more, the older copy goes and the newer one is kept.
	expect(revokeObjectURL.mock.calls).toEqual([['blob:1']]);
});
