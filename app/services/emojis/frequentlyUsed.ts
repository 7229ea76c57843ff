/** How often the user has picked each emoji, counted for each workspace by itself. */
import { Q } from '@nozbe/watermelondb';
import type { FrequentlyUsedEmoji } from '@/database/models/workspace/FrequentlyUsedEmoji';
import { FREQUENTLY_USED_EMOJIS_TABLE } from '@/database/tables';
import { DEFAULT_EMOJIS } from '@/lib/emoji/emojis';
import log from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { type EmojiValue, getEmojiContent } from './emojiValue';

/** Nobody waits for it, so a failure is only logged. */
export async function addFrequentlyUsed(emoji: EmojiValue): Promise<void> {
	try {
		const { database } = connectedWorkspace();
		const table = database.get(FREQUENTLY_USED_EMOJIS_TABLE);
		const content = getEmojiContent(emoji);
		const isCustom = typeof emoji !== 'string';
		// Found within the write, so that two quick picks count on the same row.
		await database.write(async () => {
			const [known] = await table.query(Q.where('content', content), Q.where('is_custom', isCustom)).fetch();
			if (known) {
				await known.update(row => {
					row.count += 1;
				});
				return;
			}
			await table.create(row => {
				Object.assign(row, { content, isCustom, count: 1, ...(isCustom && { extension: emoji.extension }) });
			});
		});
	} catch (error) {
		log(error);
	}
}

/** The most used first. `withDefaults` fills a short list up. */
export async function getFrequentlyUsedEmojis(withDefaults = false): Promise<EmojiValue[]> {
	try {
		const table = connectedWorkspace().database.get(FREQUENTLY_USED_EMOJIS_TABLE);
		const used = (await table.query(Q.sortBy('count', Q.desc)).fetch()).flatMap(toValue);
		return withDefaults ? fillUp(used) : used;
	} catch (error) {
		log(error);
		return withDefaults ? [...DEFAULT_EMOJIS] : [];
	}
}

function toValue({ content, isCustom, extension }: FrequentlyUsedEmoji): EmojiValue[] {
	if (!content) return [];
	return [isCustom ? { name: content, extension: extension ?? '' } : content];
}

function fillUp(used: EmojiValue[]): EmojiValue[] {
	if (used.length >= DEFAULT_EMOJIS.length) return used;
	return [...used, ...DEFAULT_EMOJIS.filter(name => !used.includes(name))].slice(0, DEFAULT_EMOJIS.length);
}
