/*
 * Lets the user cut a rectangle out of a photo, by pointer or by keyboard. The frame is state in
 * fractions of the photo, 0 to 1, so it fits both the size on the screen and the canvas's own
 * pixels. Drags and arrow keys alike go through dragFrame, which keeps the frame inside the photo.
 * Pixels are cut only when the user chooses, into a new canvas for onDone.
 */
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react';
import type { CropTexts } from '../pickerTypes';
import { dragFrame, type Edges, type Frame, WHOLE } from './cropFrame.web';

const corners: readonly Edges[] = [
	['left', 'top'],
	['right', 'top'],
	['left', 'bottom'],
	['right', 'bottom']
];

const steps: Readonly<Record<string, readonly [number, number]>> = {
	ArrowLeft: [-0.02, 0],
	ArrowRight: [0.02, 0],
	ArrowUp: [0, -0.02],
	ArrowDown: [0, 0.02]
};

interface CropPhotoProps {
	photo: HTMLCanvasElement;
	texts: CropTexts;
	/** Undefined when the user gives up. */
	onDone(part?: HTMLCanvasElement): void;
}

/** The user draws a frame around what shall stay. The arrow keys move it, and with Shift its lower right corner. */
export function CropPhoto({ photo, texts, onDone }: CropPhotoProps) {
	const area = useRef<HTMLDivElement>(null);
	const [frame, setFrame] = useState(WHOLE);
	// React doesn't render the canvas, which comes ready from the caller, so it is put in by hand.
	useEffect(() => {
		photo.className = 'camera-photo';
		area.current?.prepend(photo);
	}, [photo]);

	function drag(event: PointerEvent, edges: Edges): void {
		// A corner lies inside the frame's button, whose own handler would otherwise move the
		// whole frame as well.
		event.stopPropagation();
		const { currentTarget: held, pointerId } = event;
		const { width, height } = photo.getBoundingClientRect();
		let { clientX, clientY } = event;
		const move = (moved: Event) => {
			if (!(moved instanceof globalThis.PointerEvent)) return;
			// Measured from the last move, not from the start: 30 pixels on a photo shown 600 wide
			// give 0.05.
			const [byX, byY] = [(moved.clientX - clientX) / width, (moved.clientY - clientY) / height];
			({ clientX, clientY } = moved);
			setFrame(current => dragFrame(current, edges, byX, byY));
		};
		// Moves keep coming here when the pointer leaves the element, and the end of the capture
		// ends the drag.
		held.setPointerCapture(pointerId);
		held.addEventListener('pointermove', move);
		held.addEventListener('lostpointercapture', () => held.removeEventListener('pointermove', move), { once: true });
	}

	function moveByKey(event: KeyboardEvent): void {
		const [x, y] = steps[event.key] ?? [];
		// Other keys, such as Tab, keep their effect. Zero is a valid step, hence the test for
		// undefined.
		if (x === undefined || y === undefined) return;
		event.preventDefault();
		setFrame(current => dragFrame(current, event.shiftKey ? ['right', 'bottom'] : [], x, y));
	}

	return (
		<>
			<div className='camera-crop'>
				<div ref={area} className='camera-picture'>
					<button
						type='button'
						className='camera-frame'
						aria-label={texts.crop}
						style={placeOf(frame)}
						onKeyDown={moveByKey}
						onPointerDown={event => drag(event, [])}
					>
						{corners.map(edges => (
							<span
								key={edges.join()}
								className={`camera-corner camera-${edges.join('-')}`}
								onPointerDown={event => drag(event, edges)}
							/>
						))}
					</button>
				</div>
			</div>
			<div className='camera-controls'>
				<button type='button' className='camera-cancel' onClick={() => onDone(undefined)}>
					{texts.cancel}
				</button>
				<span />
				<button type='button' className='camera-choose' onClick={() => onDone(cut(photo, frame))}>
					{texts.choose}
				</button>
			</div>
		</>
	);
}

const percent = (part: number) => `${part * 100}%`;

const placeOf = ({ left, top, right, bottom }: Frame): CSSProperties => ({
	left: percent(left),
	top: percent(top),
	width: percent(right - left),
	height: percent(bottom - top)
});

function cut(photo: HTMLCanvasElement, { left, top, right, bottom }: Frame): HTMLCanvasElement {
	const width = Math.round(photo.width * (right - left));
	const height = Math.round(photo.height * (bottom - top));
	const part = Object.assign(document.createElement('canvas'), { width, height });
	// Of 4000 pixels, a frame from 0.25 to 0.75 gives a part 2000 wide; the photo is drawn at
	// -1000, and what falls outside is lost.
	part.getContext('2d')?.drawImage(photo, -Math.round(photo.width * left), -Math.round(photo.height * top));
	return part;
}
