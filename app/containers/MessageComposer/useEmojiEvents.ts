/*
 * Turns the events of the emoji keyboard into edits of the composer's text. Opening the search
 * touches no text; the other edits go through the input's ref, so nothing happens while no field
 * is mounted.
 */
import { type RefObject, useCallback } from 'react';
import type { EmojiEvent } from '@/containers/EmojiPicker';
import { useShortnameToUnicode } from '@/helpers/useShortnameToUnicode';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import type { ComposerInputHandle } from './ComposerInput';
import { useEmojiKeyboardControls } from './EmojiKeyboard';
import { deleteBeforeCursor, insertEmojiAtCursor } from './entry';

/** What the keys of the emoji keyboard do. */
export function useEmojiEvents(input: RefObject<ComposerInputHandle | null>) {
	const { formatShortnameToUnicode } = useShortnameToUnicode();
	const { openEmojiSearchbar } = useEmojiKeyboardControls();

	return useCallback(
		(event: EmojiEvent, emoji: EmojiValue = '') => {
			if (event === 'searchPressed') {
				openEmojiSearchbar();
			} else if (event === 'backspacePressed') {
				input.current?.edit(deleteBeforeCursor);
			} else if (emoji) {
				// A string such as `smile` is wrapped to `:smile:` and then formatted; an emoji
				// object is written as its `:name:`.
				const written = typeof emoji === 'string' ? formatShortnameToUnicode(`:${emoji}:`) : `:${emoji.name}:`;
				input.current?.edit(entry => insertEmojiAtCursor(entry, written));
			}
		},
		[formatShortnameToUnicode, input, openEmojiSearchbar]
	);
}
