import { useCallback, useMemo, useSyncExternalStore } from 'react';
import emoticons, { standingEmoticon } from '@/lib/emoji/emoticons';
import { getShortnames, loadShortnames, onShortnamesLoaded, type ShortnameTable } from '@/lib/emoji/shortnames';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';

const SHORTNAME = /:[-+_a-z0-9]+:/gi;
const EMOTICON = new RegExp(standingEmoticon, 'g');

/**
 * Turns the names of emoji in a text into their characters, and emoticons such as ":)" if the user wants that. `force`
 * converts these in any case.
 */
export function useShortnameToUnicode(force = false): { formatShortnameToUnicode: (text: string) => string } {
	const isConverting = useConvertAsciiEmoji();
	const shortnames = useSyncExternalStore(onShortnamesLoaded, getShortnames);
	const withEmoticons = force || isConverting;
	const formatShortnameToUnicode = useCallback(
		(text: string) => {
			const named = replaceShortnames(text, shortnames);
			return withEmoticons ? named.replace(EMOTICON, typed => emoticons.get(typed) ?? typed) : named;
		},
		[shortnames, withEmoticons]
	);
	return useMemo(() => ({ formatShortnameToUnicode }), [formatShortnameToUnicode]);
}

/** The characters of one emoji, given by its name without colons. An unknown name shows as written in a text. */
export function useEmojiCharacters(name: string): string {
	return replaceShortnames(`:${name}:`, useSyncExternalStore(onShortnamesLoaded, getShortnames));
}

/** Whether the user wants emoticons shown as emoji. */
export const useConvertAsciiEmoji = (): boolean =>
	useAppSelector(state => !!getUserSelector(state)?.settings?.preferences?.convertAsciiEmoji);

function replaceShortnames(text: string, shortnames: ShortnameTable | undefined): string {
	return text.replace(SHORTNAME, name => {
		if (!shortnames) loadShortnames();
		return shortnames?.get(name) ?? name;
	});
}
