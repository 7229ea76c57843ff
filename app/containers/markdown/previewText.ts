import { useMemo } from 'react';
import { useShortnameToUnicode } from '@/helpers/useShortnameToUnicode';
import { findLinks } from '@/lib/messageParser/links';

/** A message's text as one line of plain text, for lists and headers. */
export function usePreviewFormatText(text: string): string {
	const { formatShortnameToUnicode } = useShortnameToUnicode();
	return useMemo(() => {
		const named = formatShortnameToUnicode(formatHyperlink(formatText(text)));
		return inOneLine(withoutMarks(inOneLine(named)));
	}, [text, formatShortnameToUnicode]);
}

/** Turns `<address|label>` into a markdown link. */
export const formatText = (text: string): string =>
	// Each line up to its last closing mark: unclosed ones by the thousand would take for ever.
	text.replace(/^.*>/gm, line => line.replace(/<(https?:\/\/[^|<]+)\|(.+?)>/g, '[$2]($1)'));

/** The text after the link to the message that it quotes. */
export const formatHyperlink = (text: string): string => text.replace(/^\[\s*\]\([^)]*\)\s/, '').trim();

const inOneLine = (text: string): string => text.replace(/\s+/g, ' ');

/** The text that the marks of a message stand for. It comes in one line. */
const withoutMarks = (text: string): string =>
	withoutEmphasis(
		withoutLinks(text)
			.replace(/^\s*(?:[-*+]|\d+\.)\s+/, '')
			.replace(/~/g, '')
			.replace(/\[\^[^[\]]+\]/g, '')
			.replace(/\[[^[\]]*\]: .*$/, '')
			.replace(/!?\[([^[\]]*)\](?:\([^()]*(?:\([^()]*\)[^()]*)*\)|\[[^[\]]*\])/g, '$1')
			.replace(/>\s?/g, ' ')
			.replace(/^\s*#{1,6} /, '')
			.replace(/(?<!\s)\s+#+\s*$/, '')
			.replace(/(`{1,3})([^`]+)\1/g, '$2')
	);

/** As many links as one line may show. */
const MOST_MARKS = 1000;

/** A label may hold brackets, and an address may too. */
function withoutLinks(text: string): string {
	let rest = '';
	let at = 0;
	for (const [start, { labelEnd, end }] of [...findLinks(text, MOST_MARKS)].sort(([one], [other]) => one - other)) {
		if (start < at) continue;
		rest += text.slice(at, start).replace(/!$/, '') + text.slice(start + 1, labelEnd);
		at = end;
	}
	return rest + text.slice(at);
}

/** Emphasis within emphasis of the same mark. Nobody nests deeper in earnest. */
const DEEPEST = 4;

function withoutEmphasis(text: string, depth = 1): string {
	const plain = text
		.replace(/(\*{1,3})(?=[^\s*])([^*]*[^\s*])\1/g, '$2')
		.replace(/(?<!\w)(_{1,3})(?=[^\s_])([^_]*[^\s_])\1(?!\w)/g, '$2');
	return plain === text || depth === DEEPEST ? plain : withoutEmphasis(plain, depth + 1);
}
