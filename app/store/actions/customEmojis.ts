import { SET_CUSTOM_EMOJIS } from '../actionTypes';
import type { CustomEmoji } from '../types';

/** `emojis` has an entry for each name and one for each alias. */
export const setCustomEmojis = (emojis: Readonly<Record<string, CustomEmoji>>) =>
	({ type: SET_CUSTOM_EMOJIS, emojis }) as const;
