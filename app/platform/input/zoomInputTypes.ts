/** What the mouse wheel and the keyboard do with a picture. */
export interface ZoomInput {
	/** Around a point that is given from the middle of the box; without one, around the middle. */
	zoomBy(factor: number, x?: number, y?: number): void;
	moveBy(x: number, y: number): void;
	reset(): void;
}
