import { useCallback } from 'react';
import type { CustomEmojisState } from '@/store/reducers/customEmojis';
import type { CustomEmoji } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';

/** Finds the workspace's own emoji of a name or alias, given without colons. */
export function useCustomEmoji(): (name: string) => CustomEmoji | undefined {
	const customEmojis = useAppSelector(state => state.customEmojis);
	return useCallback(name => resolveCustomEmoji(customEmojis, name), [customEmojis]);
}

/** Names come from messages: "constructor" is one like any other. */
export const resolveCustomEmoji = (customEmojis: CustomEmojisState, name: string): CustomEmoji | undefined =>
	Object.hasOwn(customEmojis, name) ? customEmojis[name] : undefined;
