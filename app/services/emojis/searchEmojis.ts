import { Q } from '@nozbe/watermelondb';
import { sanitizeLikeString } from '@/database/nameSearch';
import { CUSTOM_EMOJIS_TABLE } from '@/database/tables';
import { loadEmojis } from '@/lib/emoji/emojis';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { EmojiValue } from './emojiValue';

/**
 * The workspace's own emoji come first, then those whose names hold the text, then those that people describe with these
 * words: "thumbs up" and "yes" find :thumbsup: too. An empty text finds all.
 */
export async function searchEmojis(text: string): Promise<EmojiValue[]> {
	const table = connectedWorkspace().database.get(CUSTOM_EMOJIS_TABLE);
	const pattern = sanitizeLikeString(text);
	const [own, { emojis, words }] = await Promise.all([
		table.query(pattern ? [Q.where('name', Q.like(`%${pattern}%`))] : []).fetch(),
		loadEmojis()
	]);
	const typed = text.toLowerCase();
	const typedWords = typed.split(/[\s_]+/).filter(Boolean);
	const isDescribed = (index: number) => typedWords.every(word => words[index]?.includes(` ${word}`));
	return [
		...own.flatMap(({ name, extension }) => (name ? { name, extension } : [])),
		...emojis.filter(name => name.includes(typed)),
		...emojis.filter((name, index) => !name.includes(typed) && isDescribed(index))
	];
}
