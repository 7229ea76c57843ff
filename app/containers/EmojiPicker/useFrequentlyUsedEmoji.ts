import { useLayoutEffect, useMemo, useState } from 'react';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { fillUp, getFrequentlyUsedEmojis, knownFrequentlyUsedEmojis } from '@/services/emojis/frequentlyUsed';

/** As they are when the caller comes into sight: then the emoji keep their places while the user picks. */
export function useFrequentlyUsedEmoji(withDefaults = false): {
	frequentlyUsed: readonly EmojiValue[];
	loaded: boolean;
} {
	const [used, setUsed] = useState(knownFrequentlyUsedEmojis);
	// What was drawn in advance may be out of date by now.
	useLayoutEffect(() => {
		const known = knownFrequentlyUsedEmojis();
		if (known) return setUsed(known);
		let isWanted = true;
		void getFrequentlyUsedEmojis().then(emojis => isWanted && setUsed(emojis));
		return () => {
			isWanted = false;
		};
	}, []);
	const frequentlyUsed = useMemo(() => (used && withDefaults ? fillUp(used) : (used ?? [])), [used, withDefaults]);
	return { frequentlyUsed, loaded: !!used };
}
