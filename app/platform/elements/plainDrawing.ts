/** In characters. */
const LONGEST = 20_000;

const TAGS = 'svg|g|title|rect|circle|ellipse|line|path|polygon|polyline|text|tspan';

/** Such a value names nothing else, neither in the drawing nor outside. */
const ATTRIBUTE = /\s+[\w:-]+\s*=\s*(?:"[^"<&\\]*"|'[^'<&\\]*')/.source;

const PLAIN = new RegExp(
	`^\\uFEFF?(?:<\\?xml[^<>]*\\?>)?(?:<(?:${TAGS})(?:${ATTRIBUTE})*\\s*/?>|</(?:${TAGS})\\s*>|[^<&])*$`
);

/** What repeats shapes, works on all dots or never ends. */
const COSTLY = /url\s*\(|dash|filter|mask|clip|blur|shadow|animat/i;

/**
 * Whether a drawing (SVG) has nothing in it that could keep its reader busy: shapes and words, each for itself. So are the
 * pictures that workspaces make of people's first letters, and most signs and logos.
 */
export const isPlainDrawing = (text: string): boolean =>
	text.length <= LONGEST && !COSTLY.test(text) && PLAIN.test(text);
