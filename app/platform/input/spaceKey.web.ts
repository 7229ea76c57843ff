import type { KeyboardEvent } from 'react';

/** Lets the space bar press what is focused, whatever its role. By itself it presses buttons alone. */
export const pressedBySpaceKey: object = {
	onKeyDown(event: KeyboardEvent<HTMLElement>) {
		const element = event.currentTarget;
		if (event.key !== ' ' || event.target !== element || element.getAttribute('role') === 'button') return;
		event.preventDefault();
		element.click();
	}
};
