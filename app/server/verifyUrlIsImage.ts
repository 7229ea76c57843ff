import { prefetchImage } from '@/platform/elements/imageCache';
import fetchWithHeaders from './httpIdentity';

/** Whether a picture lies there. Only its type is asked for, where the site tells it. */
export async function verifyUrlIsImage(address: string): Promise<boolean> {
	try {
		const { ok, headers } = await fetchWithHeaders(address, { method: 'HEAD' });
		return ok && !!headers.get('content-type')?.startsWith('image/');
	} catch {
		// A page learns nothing from most other sites, but may show their pictures.
		return prefetchImage(address);
	}
}
