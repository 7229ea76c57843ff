import type { Reaction } from '@/database/models/values';

/** For lists. A chip keeps its key when one before it goes; some messages name an emoji twice. */
export function reactionKey(reactions: readonly Reaction[], index: number): string {
	const emoji = reactions[index]?.emoji ?? '';
	const repeated = reactions.slice(0, index).filter(reaction => reaction.emoji === emoji).length;
	return repeated ? `${emoji} ${repeated}` : emoji;
}
