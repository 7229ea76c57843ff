/** The emoji that everybody has, by the names between their colons. The list is large and loads when it is first needed. */
import log from '../log';

export const STANDARD_CATEGORIES = [
	'people',
	'nature',
	'food',
	'activity',
	'travel',
	'objects',
	'symbols',
	'flags'
] as const;

export type StandardCategory = (typeof STANDARD_CATEGORIES)[number];

/** Stand in for the user's own picks while there are few of them. As many as a row of a large tablet shows. */
export const DEFAULT_EMOJIS: readonly string[] = [
	'thumbsup',
	'heart',
	'joy',
	'tada',
	'eyes',
	'pray',
	'white_check_mark',
	'fire',
	'clap',
	'grinning',
	'slight_smile',
	'wink',
	'heart_eyes',
	'thinking',
	'open_mouth',
	'cry',
	'thumbsdown',
	'ok_hand',
	'wave',
	'muscle',
	'rocket',
	'100',
	'sparkles',
	'coffee'
];

export interface EmojiList {
	/** In the order of the picker. */
	readonly emojis: readonly string[];
	readonly emojisByCategory: Readonly<Record<StandardCategory, readonly string[]>>;
	/** At the same places: the name and all that people may call the emoji, each word after a blank. */
	readonly words: readonly string[];
}

let list: EmojiList | undefined;
let loading: Promise<EmojiList> | undefined;

/** Absent until it has been needed and has arrived. */
export const getEmojis = (): EmojiList | undefined => list;

/** Rejects when the list can't be had; the next need tries again. */
export function loadEmojis(): Promise<EmojiList> {
	loading ??= import('./emojis.generated.json')
		.then(({ default: entries }) => {
			list = listOf(entries);
			return list;
		})
		.catch(error => {
			loading = undefined;
			log(error);
			throw error;
		});
	return loading;
}

function listOf(entries: Readonly<Record<StandardCategory, readonly string[]>>): EmojiList {
	const namesOf = (category: StandardCategory) => entries[category].map(entry => entry.split(' ', 1)[0] ?? '');
	const emojisByCategory = {
		people: namesOf('people'),
		nature: namesOf('nature'),
		food: namesOf('food'),
		activity: namesOf('activity'),
		travel: namesOf('travel'),
		objects: namesOf('objects'),
		symbols: namesOf('symbols'),
		flags: namesOf('flags')
	};
	return {
		emojis: STANDARD_CATEGORIES.flatMap(category => emojisByCategory[category]),
		emojisByCategory,
		words: STANDARD_CATEGORIES.flatMap(category => entries[category]).map(entry => ` ${entry.replaceAll('_', ' ')}`)
	};
}
