/*
 * Drags one centred frame by several amounts; each row names just the edges that change. In the
 * last, left stops at 0.65, the least size of 0.1 before right at 0.75.
 */
import { dragFrame, type Edges, type Frame } from './cropFrame.web';

const frame: Frame = { left: 0.25, top: 0.25, right: 0.75, bottom: 0.75 };

it.each<[Edges, number, number, Partial<Frame>]>([
	[[], 0.125, -0.125, { left: 0.375, right: 0.875, top: 0.125, bottom: 0.625 }],
	[[], 9, 9, { left: 0.5, right: 1, top: 0.5, bottom: 1 }],
	[['right', 'bottom'], 0.125, 9, { right: 0.875, bottom: 1 }],
	[['left', 'top'], 9, -9, { left: 0.65, top: 0 }]
])('a frame whose %j is dragged stays in the picture, and never gets too small', (edges, x, y, changed) => {
	expect(dragFrame(frame, edges, x, y)).toEqual({ ...frame, ...changed });
});
