/** The emoji that the workspace adds to the usual ones, each with its picture. */
import type { Streams } from '../server/streams';
import { randomId } from './ids';

/**
 * What clients are told about an emoji. The picture isn't part of it: it is kept beside these
 * fields in the map and handed out by `picture` alone.
 */
export interface Emoji {
	_id: string;
	name: string;
	aliases: string[];
	extension: string;
	_updatedAt: Date;
}

export class CustomEmoji {
	private readonly byName = new Map<string, Emoji & { picture: string }>();
	/**
	 * Keeps the id and time of what `remove` takes out of the map, since `changedSince` could not
	 * report it otherwise.
	 */
	private readonly removed: { _id: string; _deletedAt: Date }[] = [];

	/**
	 * Both calls of `add` publish at once, so `streams` must be able to publish by the time this
	 * runs.
	 */
	constructor(private readonly streams: Streams) {
		this.add('party', ['celebrate', 'tada2'], '#f5455c');
		this.add('shipit', [], '#1d74f5');
	}

	/** A disc in the given colour stands for the picture. */
	add(name: string, aliases: string[], colour: string): void {
		const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><circle cx="32" cy="32" r="28" fill="${colour}"/></svg>`;
		const emoji = { _id: randomId(), name, aliases, extension: 'svg', _updatedAt: new Date() };
		// The copy with the picture goes into the map, while `emoji` itself stays without it for
		// the announcement below.
		this.byName.set(name, { ...emoji, picture });
		this.streams.publish('stream-notify-logged', 'updateEmojiCustom', { emojiData: emoji });
	}

	remove(name: string): void {
		const emoji = this.byName.get(name);
		// An unknown name leaves no record and announces nothing.
		if (!emoji) return;
		this.removed.push({ _id: emoji._id, _deletedAt: new Date() });
		this.byName.delete(name);
		this.streams.publish('stream-notify-logged', 'deleteEmojiCustom', { emojiData: { _id: emoji._id, name } });
	}

	picture(name: string): string | undefined {
		return this.byName.get(name)?.picture;
	}

	/**
	 * Without `since` the caller gets every emoji and no removals, as there is no earlier state to
	 * correct. With it, only what changed strictly later counts: a change at exactly `since` is
	 * left out.
	 */
	changedSince(since?: Date): { update: Emoji[]; remove: { _id: string; _deletedAt: Date }[] } {
		const isNewer = (date: Date) => !since || date > since;
		return {
			update: [...this.byName.values()]
				.filter(emoji => isNewer(emoji._updatedAt))
				.map(({ picture, ...emoji }) => emoji),
			remove: since ? this.removed.filter(emoji => isNewer(emoji._deletedAt)) : []
		};
	}
}
