import { VIDEO_TYPES } from './videoTypes';

/** Browsers also play what they record themselves. Of some types that they play they don't know the name. */
export const canPlayVideo = (type: string): boolean =>
	VIDEO_TYPES.includes(type) || document.createElement('video').canPlayType(type) !== '';
