/**
 * A page isn't told which keyboards there are. But somebody with a mouse sits at a real one, and only a real one has a
 * Tab key.
 */
let hasPressedTab = false;
let isMovingByKeyboard = false;

window.addEventListener(
	'keydown',
	({ key }) => {
		if (key === 'Tab') hasPressedTab = isMovingByKeyboard = true;
	},
	true
);
window.addEventListener(
	'pointerdown',
	() => {
		isMovingByKeyboard = false;
	},
	true
);

export function isExternalKeyboardConnected(): boolean {
	return hasPressedTab || window.matchMedia('(any-hover: hover) and (any-pointer: fine)').matches;
}

/** Whether the user goes from control to control by keyboard now. Nobody else wants the focus to be moved. */
export function isKeyboardInUse(): boolean {
	return isMovingByKeyboard;
}
