import { keepPicture } from './keptPictures.web';

export const prefetchImage = (url: string): Promise<boolean> =>
	new Promise(resolve => {
		keepPicture(url, () => resolve(true), { onError: () => resolve(false) });
	});
