import { useEffect, useState } from 'react';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { getFrequentlyUsedEmojis } from '@/services/emojis/frequentlyUsed';

/** Read once: the emoji in sight keep their places while the user picks. */
export function useFrequentlyUsedEmoji(withDefaults = false): {
	frequentlyUsed: readonly EmojiValue[];
	loaded: boolean;
} {
	const [read, setRead] = useState<readonly EmojiValue[]>();
	useEffect(() => {
		let isWanted = true;
		void getFrequentlyUsedEmojis(withDefaults).then(emojis => isWanted && setRead(emojis));
		return () => {
			isWanted = false;
		};
	}, [withDefaults]);
	return { frequentlyUsed: read ?? NONE, loaded: !!read };
}

const NONE: readonly EmojiValue[] = [];
