/*
 * Holds the workspace's custom emojis. A set replaces them all, so names missing from the new
 * record are gone; `mapOf` copies it into a record without a prototype.
 */
import { SET_CUSTOM_EMOJIS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type Entries, mapOf } from '../maps';
import type { CustomEmoji } from '../types';

/** By name and by each alias. */
export type CustomEmojisState = Entries<CustomEmoji>;

export const initialState: CustomEmojisState = mapOf();

export default function customEmojis(state = initialState, action: AppAction): CustomEmojisState {
	return action.type === SET_CUSTOM_EMOJIS ? mapOf(action.emojis) : state;
}
