/**
 * Makes the list of the emoji that people pick from: `node --import tsx scripts/build-emojis.ts`. The names come from the
 * table by which texts are converted, so that each of them shows as a picture. The list is kept with the sources: what it is
 * made of is ten times as large, and the picker opens with it.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import emojis from 'emojibase-data/en/compact.json';
import shortcodes from 'emojibase-data/en/shortcodes/joypixels.json';
import type { StandardCategory } from '../app/lib/emoji/emojis';
import { projectFolder } from './project';

/** By the group's number in the source. Group 2 holds parts of emoji, such as skin tones. */
const categories: readonly (StandardCategory | undefined)[] = [
	'people',
	'people',
	undefined,
	'nature',
	'food',
	'travel',
	'activity',
	'objects',
	'symbols',
	'flags'
];

const list: Partial<Record<StandardCategory, string[]>> = {};
for (const { group, hexcode, label, tags = [] } of emojis) {
	const category = group === undefined ? undefined : categories[group];
	const [name, ...aliases] = [(shortcodes as Record<string, string | string[]>)[hexcode] ?? []].flat();
	if (!category || !name) continue;
	const words = [...aliases, label, ...tags].flatMap(text => text.toLowerCase().split(/[\s_:,]+/)).filter(Boolean);
	const known = name.split('_');
	const further = [...new Set(words)].filter(word => !known.includes(word));
	list[category] = [...(list[category] ?? []), [name, ...further].join(' ')];
}

const target = join(projectFolder, 'app/lib/emoji/emojis.generated.json');
writeFileSync(target, `${JSON.stringify(list, null, '\t')}\n`);
