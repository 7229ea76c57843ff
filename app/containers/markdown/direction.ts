import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { textOf } from './nodes';

const RIGHT_TO_LEFT =
	/[\p{Script=Arabic}\p{Script=Hebrew}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}\p{Script=Adlam}]/u;

/** An address alone, as the label of its own link. */
const ADDRESS = /^(?:[a-z][a-z\d+.-]*:\/\/|www\.)\S*$/i;

/** Code, pictures and others' names say nothing about the language that somebody writes in. */
const SILENT: readonly unknown[] = [
	'INLINE_CODE',
	'CODE',
	'INLINE_KATEX',
	'KATEX',
	'IMAGE',
	'EMOJI',
	'TIMESTAMP',
	'MENTION_USER',
	'MENTION_CHANNEL'
];

/** The direction in which a part of a message is read: that of its first letter, else the layout's. */
export function directionOf(part: unknown): 'ltr' | 'rtl' {
	const letter = firstLetter(part);
	return (letter ? RIGHT_TO_LEFT.test(letter) : isLayoutRTL()) ? 'rtl' : 'ltr';
}

function firstLetter(part: unknown): string | undefined {
	if (typeof part === 'string') return /\p{L}/u.exec(part)?.[0];
	if (Array.isArray(part)) {
		for (const item of part) {
			const letter = firstLetter(item);
			if (letter) return letter;
		}
		return undefined;
	}
	if (!part || typeof part !== 'object') return undefined;
	const { type, value, label } = part as { type?: unknown; value?: unknown; label?: unknown };
	if (SILENT.includes(type) || (type === 'PLAIN_TEXT' && ADDRESS.test(textOf({ value })))) return undefined;
	return firstLetter(label ?? value);
}

const MARKS = { ltr: '\u200e', rtl: '\u200f' };

/** A name for the line of a text. The first letter decides how that is read: an Arabic name would turn an English text round. */
export function besideText(name: string, text: string): string {
	const direction = directionOf(text);
	return directionOf(name) === direction ? name : `${MARKS[direction]}\u2068${name}\u2069`;
}
