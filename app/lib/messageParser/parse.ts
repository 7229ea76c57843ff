import { asciiRegexp } from '../emoji/emoticons';
import { parseBigEmoji } from './bigEmoji';
import { type Budget, parseInline } from './inline';
import { NextPlace } from './NextPlace';
import { type Block, type CodeLine, type Inline, type PlainText, plainText, type Root } from './nodes';

/**
 * The most nodes that a text is cut into. Beyond, it shows as it was written: nothing is missing, and a text made to
 * harm costs no more than a long one.
 */
const MOST_NODES = 1000;

/** Lines cost a page little, but not by the hundred thousand: that many flow on as one. */
const MOST_LINES = 5000;

/** The tree of a message's text. Every text has one: what means nothing is text. */
export function parse(text: string): Root {
	const bigEmoji = parseBigEmoji(text);
	return bigEmoji ? [bigEmoji] : new BlockParser(withFencesApart(text.split(/\r\n?|\n/))).parse();
}

/** Behind some text, the last of a line's fences begins a code block when the others are pairs: "Try this: ```". */
const LATE_FENCE = /(?<!`)```[^`]*$/;
/** Words may follow where a fence begins its line: "``` and then". */
const END_OF_CODE = /^\s*```(?=[\s.,;:!?)])|```\s*$/;

/** Gives lines of their own to the text before a code block and to that behind it. */
function withFencesApart(lines: readonly string[]): readonly string[] {
	if (!lines.some(line => line.includes('```'))) return lines;
	const lastEnd = lines.findLastIndex(line => END_OF_CODE.test(line));
	const apart: string[] = [];
	let isCode = false;
	for (const [at, line] of lines.entries()) {
		let text = line;
		if (isCode) {
			const end = END_OF_CODE.exec(line);
			if (!end) {
				apart.push(line);
				continue;
			}
			const behind = end.index + end[0].length;
			apart.push(line.slice(0, behind));
			text = line.slice(behind).trimStart();
			isCode = false;
			if (!text) continue;
		}
		const fence = at < lastEnd && !text.startsWith('>') ? text.search(LATE_FENCE) : -1;
		isCode = fence >= 0 && (text.slice(0, fence).match(/(?<!`)```(?!`)/g)?.length ?? 0) % 2 === 0;
		const before = isCode ? text.slice(0, fence).trimEnd() : '';
		if (before) apart.push(before);
		apart.push(before ? text.slice(fence) : text);
	}
	return apart;
}

interface Reading {
	readonly block: Block;
	/** The line after the block. */
	readonly next: number;
}

const TASK = /^\s*[-*]\s+\[([ xX])\]\s+(\S.*)$/;
const BULLET = /^\s*[-*]\s+(?!\[[ xX]\]\s)(\S.*)$/;
const NUMBER = /^\s*(\d{1,9})\.\s+(\S.*)$/;
/** Some emoticons begin like a quote: ">:(". */
const QUOTE = new RegExp(`^(?!(?:${asciiRegexp})(?:[\\s!,.?]|$))>\\s?(.*)$`);

class BlockParser {
	private readonly budget: Budget = { left: MOST_NODES };
	private readonly codeEnd = new NextPlace(from => this.findLine(/```\s*$/, from));
	private readonly formulaEnd = new NextPlace(from => this.findLine(/\\\]\s*$/, from));

	constructor(private readonly lines: readonly string[]) {}

	parse(): Root {
		const blocks: Block[] = [];
		let at = 0;
		while (at < this.lines.length && this.budget.left > 0) {
			const { block, next } = this.read(at);
			blocks.push(block);
			this.budget.left -= next - at;
			at = next;
		}
		if (at < this.lines.length) {
			blocks.push({ type: 'PARAGRAPH', value: [rest(this.lines.slice(at))] });
		}
		return blocks;
	}

	private read(at: number): Reading {
		const line = this.lines[at] ?? '';
		if (!line.trim()) return { block: { type: 'LINE_BREAK' }, next: at + 1 };
		return (
			this.readCode(line, at) ??
			this.readFormula(line, at) ??
			this.readHeading(line, at) ??
			this.readList(at) ??
			this.readQuote(at) ?? { block: { type: 'PARAGRAPH', value: this.inline(line) }, next: at + 1 }
		);
	}

	private readCode(line: string, at: number): Reading | null {
		const [, beside] = /^\s*```([^`]*)$/.exec(line) ?? [];
		const last = beside === undefined ? -1 : this.codeEnd.from(at + 1);
		if (beside === undefined || last < 0) return null;

		const lines = this.lines.slice(at + 1, last);
		const end = (this.lines[last] ?? '').replace(/```\s*$/, '');
		// Fences on lines of their own may name a language; in a hasty "```some code" the code begins at once.
		if (end.trim()) lines.push(end);
		if (beside.trim() && (end.trim() || /\s/.test(beside.trim()))) lines.unshift(beside);
		return { block: { type: 'CODE', value: this.codeLines(lines) }, next: last + 1 };
	}

	private codeLines(lines: readonly string[]): readonly CodeLine[] {
		const { left } = this.budget;
		const shown = lines.slice(0, left).map(plainText);
		if (lines.length > left) shown.push(rest(lines.slice(left)));
		return shown.map(value => ({ type: 'CODE_LINE', value }));
	}

	private readFormula(line: string, at: number): Reading | null {
		if (!/^\s*\\\[/.test(line)) return null;
		const last = this.formulaEnd.from(at);
		if (last < 0) return null;
		const source = this.lines.slice(at, last + 1).join('\n');
		return {
			block: { type: 'KATEX', value: source.slice(source.indexOf('\\[') + 2, source.lastIndexOf('\\]')) },
			next: last + 1
		};
	}

	private readHeading(line: string, at: number): Reading | null {
		const [, marks, text] = /^(#{1,6})\s+(\S.*)$/.exec(line) ?? [];
		if (!marks || !text) return null;
		return { block: { type: 'HEADING', level: marks.length, value: this.inline(text) }, next: at + 1 };
	}

	private readList(at: number): Reading | null {
		const tasks = this.collect(at, TASK, (done, text) => ({ status: done !== ' ', value: this.inline(text) }));
		if (tasks.length) return { block: { type: 'TASKS', value: tasks }, next: at + tasks.length };

		const items = this.collect(at, BULLET, text => ({ value: this.inline(text) }));
		if (items.length) return { block: { type: 'UNORDERED_LIST', value: items }, next: at + items.length };

		const numbered = this.collect(at, NUMBER, (number, text) => ({ number: Number(number), value: this.inline(text) }));
		if (numbered.length) return { block: { type: 'ORDERED_LIST', value: numbered }, next: at + numbered.length };

		return null;
	}

	private readQuote(at: number): Reading | null {
		const quoted = this.collect(at, QUOTE, text => ({ type: 'PARAGRAPH' as const, value: this.inline(text) }));
		return quoted.length ? { block: { type: 'QUOTE', value: quoted }, next: at + quoted.length } : null;
	}

	/** One item for each line from here on that fits the pattern, made of the pattern's groups. */
	private collect<Item>(at: number, pattern: RegExp, make: (first: string, second: string) => Item): readonly Item[] {
		const items: Item[] = [];
		for (let next = at; next < this.lines.length && this.budget.left - items.length > 0; next += 1) {
			const match = pattern.exec(this.lines[next] ?? '');
			if (!match) break;
			items.push(make(match[1] ?? '', match[2] ?? ''));
		}
		return items;
	}

	private inline(text: string): readonly Inline[] {
		return parseInline(text, this.budget);
	}

	private findLine(pattern: RegExp, from: number): number {
		for (let at = from; at < this.lines.length; at += 1) {
			if (pattern.test(this.lines[at] ?? '')) return at;
		}
		return -1;
	}
}

const rest = (lines: readonly string[]): PlainText => plainText(lines.join(lines.length > MOST_LINES ? ' ' : '\n'));
