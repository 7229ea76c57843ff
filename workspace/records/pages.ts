/** The workspace's own small web pages, so that links have something to lead to and to show without leaving the machine. */
import type { Link } from './messages';

interface Page {
	title: string;
	description?: string;
	/** Of `workspace/media`. */
	picture?: string;
}

const PAGES: Readonly<Record<string, Page>> = {
	'night-riding': {
		title: 'Riding at night: what a good lamp has to do',
		description:
			'Forty metres of light on a dry road, thirty on a wet one, and none of it in the eyes of those who come towards you. We have measured nine lamps on the canal path.',
		picture: 'night-ride.jpg'
	},
	'opening-hours': { title: 'Opening hours of the test track' }
};

export const findPage = (name: string): Page | undefined => (Object.hasOwn(PAGES, name) ? PAGES[name] : undefined);

const FOLDER = '/pages/';
const PICTURE = /\.(?:png|jpe?g|gif|webp)$/;

/** What a message tells about a page that it links to. Of other sites the workspace knows nothing: it never asks them. */
export function previewOf(url: string, site: string): Link {
	const place = `${site}${FOLDER}`;
	const name = url.startsWith(place) ? url.slice(place.length) : '';
	const page = findPage(name);
	if (page) {
		const { title, description, picture } = page;
		return {
			url,
			meta: {
				ogTitle: title,
				...(description && { ogDescription: description }),
				...(picture && { ogImage: FOLDER + picture })
			}
		};
	}
	// A picture says nothing about itself.
	return PICTURE.test(name) ? { url, meta: {} } : { url };
}
