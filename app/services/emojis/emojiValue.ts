import type { CustomEmoji } from '@/store/types';

/** What people pick: the name of an emoji that everybody has, without its colons, or one of the workspace's own. */
export type EmojiValue = string | CustomEmoji;

export const getEmojiContent = (emoji: EmojiValue): string => (typeof emoji === 'string' ? emoji : emoji.name);

/** For lists. One of the workspace's own may have the name of a usual one. */
export const emojiKey = (emoji: EmojiValue): string => (typeof emoji === 'string' ? emoji : `:${emoji.name}`);
