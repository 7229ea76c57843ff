let isFingerScrolling = false;
function follow({ type }: PointerEvent): void {
	isFingerScrolling = type === 'pointercancel';
}
for (const type of ['pointerdown', 'pointercancel'] as const) window.addEventListener(type, follow, true);

/**
 * Whether a press goes on although what it lies in scrolls. A finger that scrolls gives its press up; but a list also moves
 * by itself, when a message comes in while somebody holds another one.
 */
export const isPressScrolled = ({ nativeEvent }: { readonly nativeEvent: { readonly type?: string } }): boolean =>
	nativeEvent.type === 'scroll' && !isFingerScrolling;
