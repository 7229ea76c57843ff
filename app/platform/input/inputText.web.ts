import type { TextInput } from 'react-native';

/** Changes what a field shows without a new render; the field reports no change of its text. */
export function setInputText(input: TextInput | null, text: string): void {
	const field = fieldOf(input);
	if (!field) return;
	chooseDirection(field, text.length);
	field.value = text;
	states.set(field, [text.length]);
}

/**
 * The length of each text that a field has shown since the app itself has last put one there. A browser doesn't tell how much
 * can be undone, and a step that is undone may have been several.
 */
const states = new WeakMap<EventTarget, number[]>();

const followChange = (event: Event) => {
	const { target } = event;
	const lengths = target && states.get(target);
	if (!lengths || !(target instanceof HTMLTextAreaElement)) return;
	const { length } = target.value;
	const isUndone = event instanceof InputEvent && event.inputType === 'historyUndo';
	const place = isUndone ? lengths.slice(0, -1).lastIndexOf(length) : -1;
	if (place < 0) lengths.push(length);
	else lengths.length = place + 1;
};
document.addEventListener('input', followChange, true);

/**
 * In the middle of what the user is writing: they can undo it by itself, and what they have typed before, too. The browser
 * allows that only in the field with the focus, which reports the change as if it were typed.
 */
export function editInputText(input: TextInput | null, text: string): void {
	const field = fieldOf(input);
	if (!field || field.value === text) return;
	if (document.activeElement === field) {
		const { start, end, inserted } = differenceOf(field.value, text);
		field.setSelectionRange(start, end);
		document.execCommand?.(inserted ? 'insertText' : 'delete', false, inserted);
	}
	if (field.value !== text) setInputText(input, text);
}

/** Which part of the text has to give way to what. */
function differenceOf(before: string, after: string): { start: number; end: number; inserted: string } {
	const most = Math.min(before.length, after.length);
	let start = 0;
	while (start < most && before[start] === after[start]) start += 1;
	let kept = 0;
	while (kept < most - start && before.at(-1 - kept) === after.at(-1 - kept)) kept += 1;
	// Two emojis may differ in their second half alone, or in the first.
	if (/[\uD800-\uDBFF]/.test(after[start - 1] ?? '')) start -= 1;
	if (/[\uDC00-\uDFFF]/.test(after[after.length - kept] ?? '')) kept -= 1;
	return { start, end: before.length - kept, inserted: after.slice(start, after.length - kept) };
}

/** A browser's field of several lines begins with two. `fitInputHeight` makes it higher. */
export const GROWING_FIELD: { readonly numberOfLines?: number } = { numberOfLines: 1 };

/**
 * A field follows the direction of what is written in it. In a text of a megabyte finding that out takes the browser
 * seconds with every key, so such a text has the direction of the page.
 */
function chooseDirection(field: HTMLElement, length: number): void {
	const direction = length > LONG_TEXT ? '' : 'auto';
	if (field.dir !== direction) field.dir = direction;
}

const LONG_TEXT = 20_000;

// The browser lays out a pasted text before it tells of the change.
document.addEventListener('beforeinput', event => {
	const { target, data, inputType } = event;
	if (!(target instanceof HTMLTextAreaElement)) return;
	chooseDirection(target, target.value.length + (data?.length ?? 0));
	// It would put pieces of the text that stood here before into this one.
	if (inputType === 'historyUndo' && states.get(target)?.length === 1) event.preventDefault();
});

/**
 * Where the cursor stands. A page reports no new place for what is pasted from a menu, dictated or corrected, so the field
 * itself is asked.
 */
export function getInputSelection(input: TextInput | null): { start: number; end: number } | null {
	const field = fieldOf(input);
	return field ? { start: field.selectionStart ?? 0, end: field.selectionEnd ?? 0 } : null;
}

export function setInputSelection(input: TextInput | null, { start, end }: { start: number; end: number }): void {
	fieldOf(input)?.setSelectionRange(start, end);
}

/** A page's fields take a text at once. What is typed next would otherwise land in the wrong place. */
export function afterInputText(task: () => void): () => void {
	task();
	return () => {};
}

/** Makes a field of several lines as high as its text, within the limits of its style. */
export function fitInputHeight(input: TextInput | null): void {
	const field = fieldOf(input);
	if (!field) return;
	// A field never reports less than the height that it has.
	field.style.height = '0';
	const borders = field.offsetHeight - field.clientHeight;
	field.style.height = `${field.scrollHeight + borders}px`;
}

function fieldOf(input: TextInput | null): HTMLInputElement | HTMLTextAreaElement | undefined {
	// In a page the component's ref holds the field itself.
	const field: unknown = input;
	return field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement ? field : undefined;
}
