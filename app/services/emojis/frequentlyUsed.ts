/** How often the user has picked each emoji, counted for each workspace by itself. */
import { Q } from '@nozbe/watermelondb';
import type { FrequentlyUsedEmoji } from '@/database/models/workspace/FrequentlyUsedEmoji';
import { FREQUENTLY_USED_EMOJIS_TABLE } from '@/database/tables';
import { DEFAULT_EMOJIS } from '@/lib/emoji/emojis';
import log from '@/lib/log';
import { type ConnectedWorkspace, connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { type EmojiValue, getEmojiContent } from './emojiValue';

/**
 * What each workspace's table held when it was read last, so that a picker that opens again shows it in the same moment.
 * Nobody else changes these rows until the workspace is left; then the table may be emptied for somebody else.
 */
const lastRead = new WeakMap<ConnectedWorkspace, readonly EmojiValue[]>();

/** Nobody waits for it, so a failure is only logged. */
export async function addFrequentlyUsed(emoji: EmojiValue): Promise<void> {
	try {
		const workspace = connectedWorkspace();
		const { database } = workspace;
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
		await readUsed(workspace);
	} catch (error) {
		log(error);
	}
}

/** The most used first. `withDefaults` fills a short list up. */
export async function getFrequentlyUsedEmojis(withDefaults = false): Promise<readonly EmojiValue[]> {
	try {
		const used = await readUsed(connectedWorkspace());
		return withDefaults ? fillUp(used) : used;
	} catch (error) {
		log(error);
		return withDefaults ? DEFAULT_EMOJIS : [];
	}
}

/** The user's own picks at once, if they have been read before. */
export function knownFrequentlyUsedEmojis(): readonly EmojiValue[] | undefined {
	const workspace = currentWorkspace();
	return workspace ? lastRead.get(workspace) : undefined;
}

async function readUsed(workspace: ConnectedWorkspace): Promise<readonly EmojiValue[]> {
	const rows = await workspace.database.get(FREQUENTLY_USED_EMOJIS_TABLE).query(Q.sortBy('count', Q.desc)).fetch();
	const used = rows.flatMap(toValue);
	lastRead.set(workspace, used);
	return used;
}

function toValue({ content, isCustom, extension }: FrequentlyUsedEmoji): EmojiValue[] {
	if (!content) return [];
	return [isCustom ? { name: content, extension: extension ?? '' } : content];
}

/** With the usual emoji, until there are enough. */
export function fillUp(used: readonly EmojiValue[]): readonly EmojiValue[] {
	if (used.length >= DEFAULT_EMOJIS.length) return used;
	return [...used, ...DEFAULT_EMOJIS.filter(name => !used.includes(name))].slice(0, DEFAULT_EMOJIS.length);
}
