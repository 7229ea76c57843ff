import { canPlayVideo as canDevicesPlay } from './playable';

/** Browsers also play what they record themselves. Of some types that they play they don't know the name. */
export const canPlayVideo = (type: string): boolean =>
	canDevicesPlay(type) || document.createElement('video').canPlayType(type) !== '';
