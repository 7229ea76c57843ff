/*
 * Keeps the text and the results of an emoji search, which starts only after typing has paused.
 */
import { useRef, useState } from 'react';
import log from '@/lib/log';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { searchEmojis } from '@/services/emojis/searchEmojis';

/** Searches when the user pauses. What was found before stays until there is something newer. */
export function useEmojiSearch(onSearch?: () => void) {
	const [searchText, setSearchText] = useState('');
	const [found, setFound] = useState<readonly EmojiValue[]>([]);
	const latest = useRef('');

	const search = useDebounce((text: string) => {
		// Answers may arrive out of order. If the one for "smi" comes after "smile" was searched,
		// the ref no longer matches and the late result is dropped.
		latest.current = text;
		setSearchText(text);
		onSearch?.();
		searchEmojis(text)
			.then(emojis => latest.current === text && setFound(emojis))
			.catch(log);
	}, textInputDebounceTime);

	return { searchText, found, search };
}
