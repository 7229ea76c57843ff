/*
 * Compares the trees that `parse` makes with short strings, so that an expected value shows where
 * each node ends. `blocks` parses a text and joins its blocks with ` / `; `block` puts `; `
 * between the items of one block, and `line` and `inline` call each other for what is nested, with
 * `|` between neighbours. The last table repeats small pieces up to a megabyte and looks at
 * processor time, the tree's size and how much text is left.
 */
import { isDrawable } from './isDrawable';
import type { Block, Inline } from './nodes';
import { parse } from './parse';

test.each([
	['*bold* _italic_ ~strike~', 'BOLD(bold)| |ITALIC(italic)| |STRIKE(strike)'],
	[
		'_~*@bob*~_ **two** *a `b` :c: :) d*',
		'ITALIC(STRIKE(BOLD(MENTION_USER(bob))))| |BOLD(two)| |BOLD(a b |EMOJI(c)| |EMOJI(:))| d)'
	],
	['2*3*4 snake_case_name *a *b* _ c _', '2*3*4 snake_case_name *a |BOLD(b)| |ITALIC( c )'],
	['这是*粗体*文字', '这是|BOLD(粗体)|文字'],
	['\\*plain\\* C:\\_old ¯\\_(ツ)_/¯', '*plain* C:\\_old ¯\\_(ツ)_/¯'],
	['`a*b*` ``a`b`` `open', 'INLINE_CODE(a*b*)| |INLINE_CODE(a`b)| `open'],
	['[a *b*](https://x.y/z_(1)), [a](b c)', 'LINK(https://x.y/z_(1): a |BOLD(b))|, [a](b c)'],
	['<https://x.y|label> <b> a < b', 'LINK(https://x.y: label)| <b> a < b'],
	[
		'(see https://x.y/a.) www.x.y, bob@x.y',
		'(see |LINK(https://x.y/a: https://x.y/a)|.) |LINK(https://www.x.y: www.x.y)|, |LINK(mailto:bob@x.y: bob@x.y)'
	],
	['![alt](https://x.y/z.png)', 'IMAGE(https://x.y/z.png)'],
	['[a](b "c d") [a](b c)', 'LINK(b: a)| [a](b c)'],
	['@bob@example.org. @bob@ b', 'MENTION_USER(bob@example.org)|. |MENTION_USER(bob)|@ b'],
	['Hi @bob.smith. #general, C# a#b', 'Hi |MENTION_USER(bob.smith)|. |MENTION_CHANNEL(general)|, C# a#b'],
	['10:30:45 :+1: a::b::c x:)', '10:30:45 |EMOJI(+1)| a::b::c x:)'],
	['Hey :) :P! :p', 'Hey |EMOJI(:))| |EMOJI(:P)|! :p'],
	[
		'At <t:1735689600:t> <t:2025-01-01T00:00:00.000+00:00:R> <t:12:t>',
		'At |TIMESTAMP(1735689600 t)| |TIMESTAMP(2025-01-01T00:00:00.000+00:00 R)| <t:12:t>'
	],
	['So \\(x^2\\) is', 'So |INLINE_KATEX(x^2)| is']
])('the line %s', (text, nodes) => {
	// A line could hold ` / ` itself, so the number of blocks is checked apart from the string.
	expect(parse(text)).toHaveLength(1);
	expect(blocks(text)).toBe(`PARAGRAPH: ${nodes}`);
});

// Text around a fence is first given lines of its own: "- Try ```", "  a", "``` and go" become
// five lines, of which the middle three are the code block.
test.each([
	['a\n\nb', 'PARAGRAPH: a / LINE_BREAK / PARAGRAPH: b'],
	['## Two\n####### seven', 'HEADING 2: Two / PARAGRAPH: ####### seven'],
	['* a\n  - b\n- [x] c\n- [ ] d\n3. e', 'UNORDERED_LIST: a; b / TASKS: true c; false d / ORDERED_LIST: 3 e'],
	['> a\n>b\n>:( c', 'QUOTE: a; b / PARAGRAPH: EMOJI(>:()| c'],
	['```ts\n*a*\n\n```\n```hasty\ncode```', 'CODE: *a*;  / CODE: hasty; code'],
	[
		'Run ```this``` ```\na\n```\nthen: ```ts\nb\n``` \n``` d',
		'PARAGRAPH: Run |INLINE_CODE(this) / CODE: a / PARAGRAPH: then: / CODE: b / PARAGRAPH: ``` d'
	],
	['- Try ```\n  a\n``` and go', 'UNORDERED_LIST: Try / CODE:   a / PARAGRAPH: and go'],
	['As ``` begins\na ``` ends it', 'PARAGRAPH: As ``` begins / PARAGRAPH: a ``` ends it'],
	['> a ```\n> b ```', 'QUOTE: a ```; b ```'],
	['```\nopen', 'PARAGRAPH: ``` / PARAGRAPH: open'],
	['\\[ a\nb \\]', 'KATEX:  a\nb '],
	['👊🏽 :joy: :)', 'BIG_EMOJI: 👊🏽; joy; :)'],
	['👊👊👊👊', 'PARAGRAPH: 👊👊👊👊']
])('the blocks of %j', (text, tree) => expect(blocks(text)).toBe(tree));

const MEGABYTE = 1_000_000;
test.each([
	'*_~',
	'*a _b ~c ',
	'[',
	'[a](',
	'[a](b',
	'<http://a|b',
	'`a``b```c',
	':a',
	'@.',
	'a@b',
	'http://',
	'\\(a',
	'\\',
	'```\n',
	'a ```\n',
	'``` ```\n',
	'[a](b "',
	'\\[a\n',
	'> - *a*\n',
	'a\n',
	':) '
])('a megabyte of %j takes a moment and gives a tree of usual size, with all of the text', piece => {
	// `repeat` drops the fraction: a piece of 3 characters comes 333,333 times, which makes
	// 999,999.
	const text = piece.repeat(MEGABYTE / piece.length);
	// The time of this process alone, however busy the machine is.
	const start = process.cpuUsage();
	const tree = parse(text);
	// Reading on to the end of the text from each piece would take minutes.
	expect(process.cpuUsage(start).user).toBeLessThan(5_000_000);
	// Strings count as well as objects: a paragraph of one plain text makes 6, so a thousand of
	// them stay far below the 20,000 allowed.
	expect(isDrawable(tree)).toBe(true);
	// Only a rough bound, as marks such as fences drop out while JSON adds its keys and escapes.
	expect(JSON.stringify(tree).length).toBeGreaterThan(MEGABYTE / 2);
});

/**
 * The tests above may use this because their callbacks run only after the whole module has been
 * evaluated.
 */
const blocks = (text: string): string => parse(text).map(block).join(' / ');

function block(node: Block): string {
	switch (node.type) {
		case 'LINE_BREAK':
			return node.type;
		case 'HEADING':
			return `HEADING ${node.level}: ${line(node.value)}`;
		case 'PARAGRAPH':
			return `PARAGRAPH: ${line(node.value)}`;
		case 'KATEX':
			return `KATEX: ${node.value}`;
		case 'CODE':
			// An empty line of code leaves just its separator: `*a*` and a blank line give `*a*;
			// `.
			return `CODE: ${node.value.map(({ value }) => value.value).join('; ')}`;
		case 'BIG_EMOJI':
			return `BIG_EMOJI: ${node.value.map(({ unicode, value }) => unicode ?? value?.value).join('; ')}`;
		case 'TASKS':
			return `TASKS: ${node.value.map(({ status, value }) => `${status} ${line(value)}`).join('; ')}`;
		case 'ORDERED_LIST':
			return `ORDERED_LIST: ${node.value.map(({ number, value }) => `${number} ${line(value)}`).join('; ')}`;
		default:
			// Quotes and bullet lists end up here: the items of both hold inline nodes.
			return `${node.type}: ${node.value.map(({ value }) => line(value)).join('; ')}`;
	}
}

/**
 * Two plain texts side by side would show a `|` between them, so a mark that means nothing must be
 * joined to its text.
 */
const line = (nodes: readonly Inline[]): string => nodes.map(inline).join('|');

function inline(node: Inline): string {
	switch (node.type) {
		case 'PLAIN_TEXT':
			return node.value;
		case 'BOLD':
		case 'ITALIC':
		case 'STRIKE':
			return `${node.type}(${line(node.value)})`;
		case 'LINK':
			// A label is one node or a list of them; `flat` makes a list of either.
			return `LINK(${node.value.src.value}: ${line([node.value.label].flat())})`;
		case 'IMAGE':
			return `IMAGE(${node.value.src.value})`;
		case 'TIMESTAMP':
			return `TIMESTAMP(${node.value.timestamp} ${node.value.format})`;
		case 'INLINE_KATEX':
			return `INLINE_KATEX(${node.value})`;
		default:
			return `${node.type}(${node.value?.value})`;
	}
}
