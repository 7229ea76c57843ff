/** What linked pages say about themselves, under the names of the different conventions for it. */
import type { UrlPreview } from '@/database/models/values';
import { parseAddress } from '@/lib/addresses/addresses';
import type { SentUrl } from '@/server/calls/messages';

export const parseUrls = (urls: readonly SentUrl[]): UrlPreview[] =>
	urls
		.filter(({ meta, ignoreParse }) => meta && !ignoreParse)
		.map(({ url, meta }, index) => {
			const { ogTitle, twitterTitle, title, pageTitle, oembedTitle, ...other } = meta ?? {};
			const { ogDescription, twitterDescription, description, oembedAuthorName } = other;
			const image = other.ogImage?.replaceAll('&amp;', '&') || other.twitterImage || other.oembedThumbnailUrl;
			return {
				_id: index,
				title: ogTitle || twitterTitle || title || pageTitle || oembedTitle,
				description: ogDescription || twitterDescription || description || oembedAuthorName,
				image: image ? buildImageURL(url, image) : undefined,
				url
			};
		});

/** Pages may name their picture by its path alone. */
export function buildImageURL(pageUrl: string, imageUrl: string): string | undefined {
	if (parseAddress(imageUrl)) return imageUrl;
	const page = parseAddress(pageUrl);
	return page ? `${page.origin}/${imageUrl}`.replace(/([^:])\/{2,}/g, '$1/') : undefined;
}
