/**
 * The strip below the composer that keeps it clear of the soft keyboard and holds the emoji picker in the keyboard's
 * place. Its functions also run on the thread that draws.
 */

/** Of the picker when it opens without a soft keyboard. */
const EMOJI_KEYBOARD_FIXED_HEIGHT = 250;
/** Of a low window, so that header and composer keep their room. */
const EMOJI_KEYBOARD_SHARE = 0.45;
/** Anything lower is the bar of shortcuts that a tablet shows for a hardware keyboard. */
const IPAD_TOOLTIP_HEIGHT_OR_HW_KEYBOARD = 70;

export interface KeyboardArea {
	/** The soft keyboard's height at the moment. */
	readonly keyboard: number;
	readonly isPickerOpen: boolean;
	readonly isSearchOpen: boolean;
	/**
	 * The height that the strip has taken over from the soft keyboard, so that nothing moves while picker and keyboard
	 * change places.
	 */
	readonly kept: number | null;
}

export type KeyboardAreaChange =
	{ readonly keyboard: number } | { readonly picker: boolean } | { readonly search: boolean } | 'reset';

export const CLOSED: KeyboardArea = { keyboard: 0, isPickerOpen: false, isSearchOpen: false, kept: null };

// First of all, since a function for that thread sees only what stands above it.
export function emojiKeyboardHeight(windowHeight: number): number {
	'worklet';
	return Math.min(EMOJI_KEYBOARD_FIXED_HEIGHT, windowHeight * EMOJI_KEYBOARD_SHARE);
}

function softKeyboard(height: number): number | null {
	'worklet';
	return height < IPAD_TOOLTIP_HEIGHT_OR_HW_KEYBOARD ? null : height;
}

export function changeKeyboardArea(area: KeyboardArea, change: KeyboardAreaChange): KeyboardArea {
	'worklet';
	if (change === 'reset') return { ...CLOSED, keyboard: area.keyboard };
	if ('keyboard' in change) {
		const { keyboard } = change;
		if (!area.isPickerOpen && !area.isSearchOpen) return { ...area, keyboard, kept: null };
		return { ...area, keyboard, kept: area.kept ?? softKeyboard(keyboard) };
	}
	if ('search' in change) {
		// Back from the search the picker needs room again, also if the keyboard has gone meanwhile.
		const returnsToPicker = !change.search && area.isPickerOpen;
		const kept = returnsToPicker && softKeyboard(area.keyboard) === null ? null : area.kept;
		return { ...area, isSearchOpen: change.search, kept };
	}
	// A picker that closes leaves the strip as it is until the keyboard is back.
	return { ...area, isPickerOpen: change.picker, kept: change.picker ? softKeyboard(area.keyboard) : area.kept };
}

/** `inset` is what the window keeps free at its lower end, and `height` all that it has. */
export function keyboardAreaHeight(
	{ keyboard, isPickerOpen, isSearchOpen, kept }: KeyboardArea,
	{ inset, height }: { readonly inset: number; readonly height: number }
): number {
	'worklet';
	if (kept !== null) return kept;
	if (isPickerOpen && !isSearchOpen) return emojiKeyboardHeight(height);
	return keyboard || inset;
}
