import { useLayoutEffect, useMemo, useState } from 'react';
import { resolveCustomEmoji } from '@/containers/CustomEmoji/useCustomEmoji';
import { useIsInSight } from '@/platform/elements/DrawnAhead';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { fillUp, getFrequentlyUsedEmojis, knownFrequentlyUsedEmojis } from '@/services/emojis/frequentlyUsed';
import { useAppSelector } from '@/store/useAppSelector';

/**
 * The user's own picks, and the usual emoji behind them. As they are when the caller comes into sight: then they keep their
 * places while the user picks.
 */
export function useFrequentlyUsedEmoji(): {
	frequentlyUsed: readonly EmojiValue[];
	loaded: boolean;
} {
	const isInSight = useIsInSight();
	const [used, setUsed] = useState(knownFrequentlyUsedEmojis);
	// What was drawn in advance may be out of date by now.
	useLayoutEffect(() => {
		if (!isInSight) return;
		const known = knownFrequentlyUsedEmojis();
		if (known) return setUsed(known);
		let isWanted = true;
		void getFrequentlyUsedEmojis().then(emojis => isWanted && setUsed(emojis));
		return () => {
			isWanted = false;
		};
	}, [isInSight]);
	const customEmojis = useAppSelector(state => state.customEmojis);
	const frequentlyUsed = useMemo(() => {
		// The workspace may have deleted some of its own since.
		const usable = used?.filter(emoji => typeof emoji === 'string' || resolveCustomEmoji(customEmojis, emoji.name));
		return usable ? fillUp(usable) : [];
	}, [used, customEmojis]);
	return { frequentlyUsed, loaded: !!used };
}
