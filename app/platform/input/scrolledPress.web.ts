let isFingerScrolling = false;
for (const [type, value] of [
	['pointerdown', false],
	['pointercancel', true]
] as const)
	window.addEventListener(
		type,
		() => {
			isFingerScrolling = value;
		},
		true
	);

/**
 * Whether a press goes on although what it lies in scrolls. A finger that scrolls gives its press up; but a list also moves
 * by itself, when a message comes in while somebody holds another one.
 */
export const isPressScrolled = ({ nativeEvent }: { readonly nativeEvent: { readonly type?: string } }): boolean =>
	nativeEvent.type === 'scroll' && !isFingerScrolling;
