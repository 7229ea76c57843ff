import { copiesOf } from '@/database/lookups/messages';
import type { Reaction } from '@/database/models/values';
import { writeChanges } from '@/database/writeChanges';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type EmojiValue, getEmojiContent } from '@/services/emojis/emojiValue';
import { markMessage } from './sending/markMessage';

/** By reaction: whether the workspace has it, once all that was pressed so far is through. */
const underway = new Map<string, Promise<boolean>>();

/**
 * Adds the user's reaction, or takes it back. It shows at once; when the workspace refuses it, all is as before and the
 * call rejects. False when the user has called it off.
 */
export async function toggleReaction(
	emoji: EmojiValue,
	messageId: string,
	workspace: ConnectedWorkspace
): Promise<boolean> {
	const name = getEmojiContent(emoji).replace(/^:|:$/g, '');
	const code = `:${name}:`;
	const isReacting = await storeReaction(workspace, messageId, code);
	const place = `${workspace.server} ${messageId} ${code}`;
	const before = underway.get(place) ?? Promise.resolve(!isReacting);
	const asking = markMessage({ messageId, emoji: name, isWanted: isReacting }, workspace);
	const after = asking.then(
		isDone => (isDone ? isReacting : before),
		() => before
	);
	underway.set(place, after);
	let isDone = false;
	try {
		isDone = await asking;
	} finally {
		if (!isDone) await storeReaction(workspace, messageId, code, await after);
		if (underway.get(place) === after) underway.delete(place);
	}
	return isDone;
}

/** In all copies of the message. Without `wanted` the reaction changes to the other state, which is the answer. */
function storeReaction(
	{ database, user }: ConnectedWorkspace,
	messageId: string,
	emoji: string,
	wanted?: boolean
): Promise<boolean> {
	const { username = '', name } = user;
	return writeChanges(database, async () => {
		const rows = await copiesOf([messageId], database);
		const isThere = rows.some(({ reactions }) =>
			reactions?.some(reaction => reaction.emoji === emoji && reaction.usernames.includes(username))
		);
		const isReacting = wanted ?? !isThere;
		return changes => {
			for (const row of rows) {
				changes.update(row, () => {
					const others = withoutUser(row.reactions ?? [], emoji, username);
					row.reactions = isReacting ? withUser(others, { _id: messageId + emoji, emoji, username, name }) : others;
				});
			}
			return isReacting;
		};
	});
}

/** A reaction goes with its last user. */
function withoutUser(reactions: readonly Reaction[], emoji: string, username: string): Reaction[] {
	return reactions.flatMap(reaction => {
		const place = reaction.emoji === emoji ? reaction.usernames.indexOf(username) : -1;
		if (place < 0) return reaction;
		const isOther = (_: string, index: number) => index !== place;
		const usernames = reaction.usernames.filter(isOther);
		return usernames.length ? { ...reaction, usernames, names: reaction.names?.filter(isOther) } : [];
	});
}

function withUser(
	reactions: readonly Reaction[],
	{ _id, emoji, username, name }: { _id: string; emoji: string; username: string; name?: string | null }
): Reaction[] {
	const known = reactions.find(reaction => reaction.emoji === emoji);
	if (!known) return [...reactions, { _id, emoji, usernames: [username], names: [name || username] }];
	const joined = {
		...known,
		usernames: [...known.usernames, username],
		names: known.names && [...known.names, name || username]
	};
	return reactions.map(reaction => (reaction === known ? joined : reaction));
}
