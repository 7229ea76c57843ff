/** What of the text can be completed, and what a pick puts into it. */
import type { PreviewItem } from '@/server/calls/messages';
import { type EmojiValue, getEmojiContent } from '@/services/emojis/emojiValue';
import { type Entry, replaceBeforeCursor } from './entry';

/** What is being typed that the composer can complete: what follows the trigger, and which trigger it was. */
export interface AutocompleteParams {
	readonly text: string;
	/** Null while there is nothing to complete. */
	readonly type: '@' | '#' | ':' | '/' | '/preview' | '!' | null;
	/** Of a command whose outcome can be previewed. */
	readonly params?: string;
}

/** One row of the list of completions. */
export interface AutocompleteEntry {
	readonly id: string;
	readonly type: NonNullable<AutocompleteParams['type']> | 'loading';
	readonly title?: string;
	readonly subtitle?: string;
	readonly emoji?: EmojiValue;
	/** Of a room, or of the direct message with a person. */
	readonly t?: string;
	/** The person isn't in the room, so that the mention may not reach them. */
	readonly outside?: boolean;
	readonly status?: string;
	readonly teamMain?: boolean;
	/** Of a command's preview: the item as the server sent it, with the command's name and parameters. */
	readonly preview?: PreviewItem;
	readonly text?: string;
	readonly params?: string;
}

/** Stands for an empty search among the canned responses. */
export const NO_CANNED_RESPONSES = 'no-canned-responses';

export const NO_AUTOCOMPLETE: AutocompleteParams = { text: '', type: null, params: '' };

const SIGNS = ['@', ':', '#', '/', '!'];

const COMMAND_WITH_PARAMS = /^\/([a-z0-9._-]+) (.+)$/im;

/** The first line that calls a command and gives it parameters. */
export function findCommandCall(text: string): { name: string; params: string } | undefined {
	const [, name, params] = (text.startsWith('/') && COMMAND_WITH_PARAMS.exec(text)) || [];
	return name && params ? { name, params } : undefined;
}

/** What the word at the cursor asks for. A text that begins with a slash is a command as a whole. */
export function findTrigger(
	{ text, selection }: Entry,
	{ takesCommands, takesCannedResponses }: { takesCommands: boolean; takesCannedResponses: boolean }
): AutocompleteParams {
	const word = wordAt(text, selection);
	const request = word.slice(1);
	if (!word) return NO_AUTOCOMPLETE;
	if (takesCommands && text.startsWith('/')) return { text: request, type: '/' };
	const [sign] = word;
	if (sign === '@' || sign === '#' || sign === ':' || (sign === '!' && takesCannedResponses))
		return { text: request, type: sign };
	return NO_AUTOCOMPLETE;
}

/** Whether a suggestion still fits: the word may have changed since it was looked up. */
export function isStillMeant(
	entry: AutocompleteEntry,
	request: AutocompleteParams,
	{ text, selection }: Entry
): boolean {
	if (request.type === '/preview') return findCommandCall(text)?.params === request.params;
	const word = wordAt(text, selection).slice(1).toLowerCase();
	const names = [entry.title, entry.subtitle, entry.emoji && getEmojiContent(entry.emoji)];
	return word === request.text.toLowerCase() || names.some(name => name?.toLowerCase().includes(word));
}

/** As far as the cursor. */
const wordAt = (text: string, { end }: Entry['selection']): string => /\S*$/.exec(text.slice(0, end))?.[0] ?? '';

export function complete(entry: Entry, picked: AutocompleteEntry): Entry {
	const before = entry.text.slice(0, entry.selection.end);
	// A canned response takes the place of its sign as well.
	const keptLength =
		picked.type === '!' ? before.lastIndexOf('!') : Math.max(...SIGNS.map(sign => before.lastIndexOf(sign))) + 1;
	return replaceBeforeCursor(entry, before.slice(0, keptLength), insertedText(picked));
}

function insertedText({ id, type, title = '', subtitle = '', emoji = '' }: AutocompleteEntry): string {
	if (type === ':') return `${getEmojiContent(emoji)}:`;
	if (type === '/') return title;
	if (type !== '@') return subtitle;
	return fetchIsAllOrHere({ id }) ? id : subtitle || title;
}

/** Mentions of the whole room carry an explanation where people have their user names. */
export const fetchIsAllOrHere = ({ id }: Pick<AutocompleteEntry, 'id'>): boolean => id === 'all' || id === 'here';
