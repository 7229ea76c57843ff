import { parseAddress } from '@/lib/addresses/addresses';
import { prefetchImage } from '@/platform/elements/imageCache';
import fetchWithHeaders from '@/server/httpIdentity';

/** Whether a picture lies there. Only its type is asked for, where the site tells it. */
export async function verifyUrlIsImage(address: string, isNamedAsPicture: boolean): Promise<boolean> {
	try {
		return await fetchWithHeaders(
			address,
			{ method: 'HEAD' },
			({ ok, headers }) => ok && /^image\/(?!svg)/i.test(headers.get('content-type') ?? '')
		);
	} catch {
		// Scripts learn nothing from most other sites, but their pictures can be loaded. A page can't be tried so: that
		// would open it in the reader's name, and a link that works once, or acts when it is opened, would be used up.
		return (isNamedAsPicture || endsLikePicture(address)) && prefetchImage(address);
	}
}

const endsLikePicture = (address: string): boolean =>
	/\.(?:avif|bmp|gif|jpe?g|png|webp)$/i.test(parseAddress(address)?.pathname ?? '');
