/*
 * Draws the link cards of a message against a workspace that is started once for all the tests.
 * `show` prepares a room and a message, and hands back the steps for setting `API_Embed` and for
 * drawing. The tests then look at the addresses of the images in the page and at the cards' text.
 */
import { act, screen, waitFor } from '@testing-library/react';
import type { UrlPreview } from '@/database/models/values';
import { updateSettings } from '@/store/actions/settings';
import { startWorkspace, type Workspace } from '../../../../../workspace/startWorkspace';
import { MessageProvider } from '../../MessageProvider';
import { messageOf, showRoom } from '../../testRoom';
import { Urls } from '.';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startWorkspace({ rooms: [] });
});
afterAll(() => workspace.close());

const pictures = () => [...document.querySelectorAll('img')].map(({ src }) => src);

/**
 * Setting and drawing are separate steps, so that a test can put its spy on `fetch` in place
 * before the first draw.
 */
function show(...urls: UrlPreview[]) {
	const { store, update } = showRoom(null, { baseUrl: workspace.url });
	const isOn = (value: boolean) => act(() => void store.dispatch(updateSettings('API_Embed', value)));
	const item = messageOf({ urls });
	const draw = () =>
		update(
			<MessageProvider item={item}>
				<Urls />
			</MessageProvider>
		);
	return { isOn, draw };
}

it('shows what lies behind links, with pictures only where there are some', async () => {
	const page = `${workspace.url}/pages/night-riding`;
	const picture = `${workspace.url}/pages/wheel.gif`;
	// In turn: a relative picture beside a title, a page that names itself as its picture, a link
	// straight to a picture, and a page with nothing to show.
	const { isOn, draw } = show(
		{ _id: 0, url: page, title: 'Riding', image: 'pages/poster.jpg?size=2' },
		{ _id: 1, url: page, title: 'Riding', image: page },
		{ _id: 2, url: picture },
		{ _id: 3, url: page }
	);
	isOn(true);
	draw();
	await waitFor(() =>
		expect(pictures()).toEqual([`${workspace.url}/pages/poster.jpg?size=2&vq_uid=alice&vq_token=`, picture])
	);
	// The third card is a picture without text, and the fourth link has no card.
	expect(screen.getAllByRole('link').map(({ textContent }) => textContent)).toEqual(['Riding', 'Riding', '']);
});

it('asks for nothing when the workspace wants no previews', async () => {
	const { isOn, draw } = show({ _id: 0, url: `${workspace.url}/pages/poster.jpg`, title: 'Poster' });
	isOn(false);
	// Set before the draw, so a request made by the cards would be counted.
	const ask = jest.spyOn(globalThis, 'fetch');
	draw();
	expect(document.body.textContent).toBe('');
	expect(ask).not.toHaveBeenCalled();
});

it('opens no linked page where the site hides its type from scripts, only pictures', async () => {
	// The first has its ending only in the query, the second has it in the path, in capitals, and
	// the third has none but is named as a picture.
	const { isOn, draw } = show(
		{ _id: 0, url: 'https://shop.example/confirm?once=a.png' },
		{ _id: 1, url: 'https://shop.example/pages/cat.PNG?size=2' },
		{ _id: 2, url: 'https://shop.example/cats', title: 'Cats', image: 'https://shop.example/picture' }
	);
	isOn(true);
	jest.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
	draw();
	// Without a title, the card is named by its address.
	await screen.findByRole('link', { name: 'https://shop.example/pages/cat.PNG?size=2' });
	expect(pictures()).toEqual(['https://shop.example/pages/cat.PNG?size=2', 'https://shop.example/picture']);
});
