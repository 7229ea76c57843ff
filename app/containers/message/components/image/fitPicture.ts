import type { PictureSize } from '@/platform/elements/pictureTypes';

/** In pixels. No picture is drawn larger, however large the window. */
const LARGEST_SIDE = 1000;
/** A tiny picture gets a place that a finger can hit. */
const SMALLEST_PLACE = 64;

export interface FittedPicture {
	/** The place that the picture takes in its message. */
	readonly place: PictureSize;
	readonly picture: PictureSize;
}

/** A picture is as large as it is, within the message; one that is higher than the message is wide is cut. */
export function fitPicture({ width, height }: PictureSize, available: number): FittedPicture {
	const scale = Math.min(1, LARGEST_SIDE / Math.max(width, height), available / width);
	const picture = { width: width * scale, height: Math.min(height * scale, available) };
	return {
		picture,
		place: {
			width: width > SMALLEST_PLACE ? picture.width : SMALLEST_PLACE,
			height: height > SMALLEST_PLACE ? picture.height : SMALLEST_PLACE
		}
	};
}
