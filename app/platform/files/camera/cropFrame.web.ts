/** The part of a picture that stays, in parts of its width and height. */
export interface Frame {
	readonly left: number;
	readonly top: number;
	readonly right: number;
	readonly bottom: number;
}

/** Which of the frame's edges are moved; none: the whole frame. */
export type Edges = readonly (keyof Frame)[];

export const WHOLE: Frame = { left: 0, top: 0, right: 1, bottom: 1 };

/** Smaller than that it couldn't be taken hold of any more. */
const LEAST = 0.1;

/** The frame never leaves the picture. */
export function dragFrame(frame: Frame, edges: Edges, byX: number, byY: number): Frame {
	const { left, top, right, bottom } = frame;
	if (!edges.length) {
		const x = between(-left, byX, 1 - right);
		const y = between(-top, byY, 1 - bottom);
		return { left: left + x, top: top + y, right: right + x, bottom: bottom + y };
	}
	return {
		left: edges.includes('left') ? between(0, left + byX, right - LEAST) : left,
		top: edges.includes('top') ? between(0, top + byY, bottom - LEAST) : top,
		right: edges.includes('right') ? between(left + LEAST, right + byX, 1) : right,
		bottom: edges.includes('bottom') ? between(top + LEAST, bottom + byY, 1) : bottom
	};
}

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most);
