/*
 * Feeds plain attachment objects to the functions that choose and rewrite the links of a medium,
 * without a database or files, so that the order in which they prefer one address over another
 * shows.
 */
import { linkOfMedia, linkToCopy, sourceOfMedia } from './persistMessage';

test.each([
	[
		'the copy on the device',
		{ type: 'file', title_link: 'file:///documents/a/film.mp4' },
		'file:///documents/a/film.mp4'
	],
	[
		'the file that was sent, not its small copy',
		{ type: 'file', title_link: '/file-upload/1/a.jpg' },
		'/file-upload/1/a.jpg'
	],
	['the picture of a card, not the page behind it', { title_link: 'https://shop.example/lights' }, '/thumbs/a.jpg']
])('shows and saves %s', (_, link, source) => {
	expect(sourceOfMedia({ image_url: '/thumbs/a.jpg', ...link })).toBe(source);
});

test('once the copy on the device is gone, the whole file is fetched again, not its small copy', () => {
	const sent = { type: 'file', title_link: '/file-upload/1/a.jpg', image_url: '/thumbs/a.jpg' };
	// The second copy is linked while title_link already names the first one, so the address on
	// the workspace has to survive in original_link.
	const copied = { ...sent, ...linkToCopy(sent, 'file:///documents/a.jpg') };
	expect(linkOfMedia({ ...copied, ...linkToCopy(copied, 'file:///documents/b.jpg') })).toBe(sent.title_link);
});
