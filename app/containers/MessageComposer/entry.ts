/** The text as the field holds it, with all its blanks: positions count in it. Every edit gives a new entry. */
export interface Entry {
	readonly text: string;
	readonly selection: Selection;
}

export interface Selection {
	readonly start: number;
	readonly end: number;
}

/** Marks the selected text and keeps it selected. Without any the cursor lands between the two marks. */
export function surroundSelection({ text, selection: { start, end } }: Entry, before: string, after = before): Entry {
	return {
		text: text.slice(0, start) + before + text.slice(start, end) + after + text.slice(end),
		selection: { start: start + before.length, end: end + before.length }
	};
}

/** Like `surroundSelection`, for marks that hold within one line: each line gets its own. */
export function markSelection(entry: Entry, mark: string): Entry {
	const { text, selection } = entry;
	const selected = text.slice(selection.start, selection.end);
	if (!selected.includes('\n')) return surroundSelection(entry, mark);
	const marked = selected.replace(/\S(?:.*\S)?/g, line => mark + line + mark);
	return {
		text: text.slice(0, selection.start) + marked + text.slice(selection.end),
		selection: { start: selection.start, end: selection.start + marked.length }
	};
}

/** Sets an emoji apart from its neighbours; the cursor goes behind it. */
export function insertEmojiAtCursor({ text, selection }: Entry, emoji: string): Entry {
	const before = text.slice(0, selection.end);
	const after = text.slice(selection.end);
	const blankBefore = before && !before.endsWith(' ') ? ' ' : '';
	const blankAfter = after && !after.startsWith(' ') ? ' ' : '';
	const inserted = blankBefore + emoji + blankAfter;
	return { text: before + inserted + after, selection: cursorAt(before.length + inserted.length) };
}

/** Accents, skin tones and the letters of regional flags: they change the sign before them. */
const ADDED = '(?:\\p{M}|[\\u{1F3FB}-\\u{1F3FF}]|[\\u{E0020}-\\u{E007F}])*';

// One character as people see it: a flag of two letters, or a sign with what is added and joined to it. Devices have
// no segmenter of their own.
const LAST_CHARACTER = new RegExp(`(?:[\\u{1F1E6}-\\u{1F1FF}]{2}|.${ADDED}(?:\\u200D.${ADDED})*)$`, 'su');

/** What the emoji keyboard's own backspace does. It is also pressed before the field ever had a cursor. */
export function deleteBeforeCursor({ text, selection }: Entry): Entry {
	const cursor = selection.end || text.length;
	const kept = text.slice(0, cursor).replace(LAST_CHARACTER, '');
	return { text: kept + text.slice(cursor), selection: cursorAt(kept.length) };
}

/** Puts a text in the place of the word that is being typed, and a blank behind it. */
export function replaceBeforeCursor({ text, selection }: Entry, kept: string, inserted: string): Entry {
	const start = `${kept}${inserted} `;
	return { text: start + text.slice(selection.end), selection: cursorAt(start.length) };
}

export const cursorAt = (position: number): Selection => ({ start: position, end: position });
