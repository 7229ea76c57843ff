import { prefetchImage } from '@/platform/elements/imageCache';

/** Whether an image can be loaded from there, which is found out by loading it. */
export const isImageURL = (url: string): Promise<boolean> => prefetchImage(url);
