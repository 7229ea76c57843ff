import type { MouseEvent } from 'react';

/** Props for a view whose parts can be pressed without taking the focus from a text field, as on a device. */
export const keepsFocus: object = {
	onMouseDown(event: MouseEvent) {
		event.preventDefault();
	}
};
