/** The characters of every emoji by its names. The table is large, so it is fetched when a text first names an emoji. */
import log from '../log';

/** By the name between its colons. */
export type ShortnameTable = ReadonlyMap<string, string>;

let table: ShortnameTable | undefined;
let loading: Promise<void> | undefined;
const listeners = new Set<() => void>();

/** Absent until it has been needed and has arrived. */
export const getShortnames = (): ShortnameTable | undefined => table;

export function onShortnamesLoaded(listener: () => void): () => void {
	listeners.add(listener);
	return () => listeners.delete(listener);
}

/** It never fails: without the table, emoji keep showing as their names, and the next need tries again. */
export function loadShortnames(): Promise<void> {
	loading ??= import('emojibase-data/en/shortcodes/joypixels.json')
		.then(({ default: names }) => {
			table = tableOf(names);
			for (const listener of listeners) listener();
		})
		.catch(error => {
			loading = undefined;
			log(error);
		});
	return loading;
}

function tableOf(namesByCode: Readonly<Record<string, string | readonly string[]>>): ShortnameTable {
	const entries = Object.entries(namesByCode).flatMap(([code, names]) => {
		const characters = String.fromCodePoint(...code.split('-').map(point => Number.parseInt(point, 16)));
		return [names].flat().map(name => [`:${name}:`, asPicture(characters)] as const);
	});
	return new Map(entries);
}

/** Older signs such as the sun are drawn as text unless a variation selector asks for the picture. */
const asPicture = (characters: string): string => (characters.length === 1 ? `${characters}\uFE0F` : characters);
