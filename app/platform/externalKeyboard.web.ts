/**
 * A page isn't told which keyboards there are. Who points with a mouse sits at a real one, and only a real one has
 * a Tab key.
 */
let hasPressedTab = false;

window.addEventListener(
	'keydown',
	({ key }) => {
		hasPressedTab ||= key === 'Tab';
	},
	true
);

export function isExternalKeyboardConnected(): boolean {
	return hasPressedTab || window.matchMedia('(any-hover: hover) and (any-pointer: fine)').matches;
}
