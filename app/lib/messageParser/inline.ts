import { emoticonNames, standingEmoticon } from '../emoji/emoticons';
import { findLinks, type LinkPlace } from './links';
import { NextPlace } from './NextPlace';
import { type Emphasis, type Inline, type PlainText, plainText } from './nodes';

/** Whatever may begin something. */
const BEGINNINGS = new RegExp(`${standingEmoticon}|\\*+|_+|~+|\`+|[[!<@#:\\\\]|\\bwww\\.`, 'g');
/** A link's label holds emphasis and text. */
const BEGINNINGS_IN_LABEL = /\*+|_+|~+/g;

const EMPHASIS: Readonly<Record<string, Emphasis['type']>> = { '*': 'BOLD', _: 'ITALIC', '~': 'STRIKE' };

interface Run {
	/** The marks that opened it; the line itself has none. */
	readonly marks: string;
	/** An opening mark between two blanks wants a closing one that stands like it. */
	readonly isApart: boolean;
	readonly children: Inline[];
}

/** How many more nodes may be made of a text. What only looks like the beginning of one costs a little, too. */
export interface Budget {
	left: number;
}

const LOOK = 0.02;

type Reading = {
	readonly node: Inline;
	/** Only where it began before the place that gave it away. */
	readonly start?: number;
	readonly end: number;
} | null;

/**
 * The inline nodes of one line. The line is read once, from left to right, and nothing in it is an error: a mark
 * without its counterpart is text, and so is what follows when the budget is spent.
 */
export function parseInline(line: string, budget: Budget): readonly Inline[] {
	return new InlineParser(line, budget).parse(BEGINNINGS);
}

class InlineParser {
	private readonly runs: [Run, ...Run[]] = [{ marks: '', isApart: false, children: [] }];
	/** Up to here the line has become nodes. */
	private done = 0;
	private readonly links: ReadonlyMap<number, LinkPlace>;
	private readonly formulaEnd = new NextPlace(from => this.line.indexOf('\\)', from));
	private readonly codeEnds = new Map<string, NextPlace>();

	constructor(
		private readonly line: string,
		private readonly budget: Budget
	) {
		this.links = findLinks(line, this.budget.left / LOOK);
	}

	parse(beginnings: RegExp): readonly Inline[] {
		const pattern = new RegExp(beginnings);
		for (let match = pattern.exec(this.line); match && this.budget.left > 0; match = pattern.exec(this.line)) {
			const [token] = match;
			this.budget.left -= LOOK;
			if (EMPHASIS[token.charAt(0)] && !emoticonNames.has(token)) {
				this.readMarks(token, match.index);
			} else if (this.isEscape(token, match.index)) {
				this.textUpTo(match.index);
				this.done = match.index + 1;
				pattern.lastIndex = match.index + 2;
			} else {
				const reading = this.read(token, match.index);
				if (!reading) continue;
				this.textUpTo(reading.start ?? match.index);
				this.add(reading.node);
				this.done = reading.end;
				pattern.lastIndex = reading.end;
			}
		}
		this.textUpTo(this.line.length);
		while (this.runs.length > 1) this.dissolve(this.runs.length - 1);
		return this.runs[0].children;
	}

	private read(token: string, at: number): Reading {
		const emoticon = emoticonNames.get(token);
		if (emoticon) {
			return { node: { type: 'EMOJI', value: plainText(token), shortCode: emoticon }, end: at + token.length };
		}
		switch (token.charAt(0)) {
			case '`':
				return this.readCode(token, at);
			case '[':
				return this.readLink(at);
			case '!':
				return this.readImage(at);
			case '<':
				return this.readAngles(at);
			case '@':
				return this.readName('MENTION_USER', at) ?? this.readEmail(at);
			case '#':
				return this.readName('MENTION_CHANNEL', at);
			case ':':
				return this.readAddress(at) ?? this.readEmoji(at);
			case '\\':
				return this.readFormula(at);
			default:
				return this.readWebAddress(at);
		}
	}

	// Emphasis

	private readMarks(marks: string, at: number): void {
		if (marks.length > 3) return;
		const before = this.line.charAt(at - 1);
		const after = this.line.charAt(at + marks.length);
		const isApart = marks === '_' && isBlank(before) && isBlank(after);
		const isEmpty = !this.current.children.length && isBlank(this.line.slice(this.done, at));
		const opened = this.runs.findIndex(run => run.marks === marks);
		const closes = isApart || (!isBlank(before) && !isWordCharacter(after));
		if (opened > 0 && closes && !isEmpty && this.runs[opened]?.isApart === isApart) {
			this.textUpTo(at);
			this.close(opened);
		} else if (isApart || (!isBlank(after) && !isWordCharacter(before) && !/[\\/]/.test(before))) {
			this.textUpTo(at);
			// Of two opening marks the later one counts: it stands closer to what it may emphasise.
			if (opened > 0) this.dissolve(opened);
			this.runs.push({ marks, isApart, children: [] });
			this.budget.left -= 1;
		} else return;
		this.done = at + marks.length;
	}

	private close(index: number): void {
		while (this.runs.length > index + 1) this.dissolve(this.runs.length - 1);
		const run = this.runs.pop();
		const type = run && EMPHASIS[run.marks.charAt(0)];
		if (!type) return;
		const value: Inline[] = [];
		for (const child of run.children) {
			for (const kept of child.type === type ? child.value : [emphasisable(child)]) append(value, kept);
		}
		this.add({ type, value });
	}

	/** An opening mark that means nothing is text, and what followed it belongs to whatever is open around it. */
	private dissolve(index: number): void {
		const [run] = this.runs.splice(index, 1);
		const around = this.runs[index - 1];
		if (!run || !around) return;
		append(around.children, plainText(run.marks));
		for (const child of run.children) append(around.children, child);
	}

	// Text and nodes

	private get current(): Run {
		return this.runs.at(-1) ?? this.runs[0];
	}

	private add(node: Inline): void {
		this.budget.left -= 1;
		append(this.current.children, node);
	}

	private textUpTo(end: number): void {
		if (end <= this.done) return;
		append(this.current.children, plainText(this.line.slice(this.done, end)));
		this.done = end;
	}

	/** A backslash makes a mark plain, but that of "C:\_old" and the arm of "¯\_(ツ)_/¯" stay. */
	private isEscape(token: string, at: number): boolean {
		return token === '\\' && /[*_~`]/.test(this.line.charAt(at + 1)) && !/[\\/:¯]/.test(this.line.charAt(at - 1));
	}

	// What else a line can hold

	private readCode(ticks: string, at: number): Reading {
		if (ticks.length > 3) return null;
		const start = at + ticks.length;
		const end = this.codeEnd(ticks).from(start);
		if (end < 0) return null;
		return {
			node: { type: 'INLINE_CODE', value: plainText(this.line.slice(start, end)) },
			end: end + ticks.length
		};
	}

	private codeEnd(ticks: string): NextPlace {
		const known = this.codeEnds.get(ticks);
		if (known) return known;
		const pattern = new RegExp(`(?<!\`)${ticks}(?!\`)`, 'g');
		const place = new NextPlace(from => {
			pattern.lastIndex = from;
			return pattern.exec(this.line)?.index ?? -1;
		});
		this.codeEnds.set(ticks, place);
		return place;
	}

	private readFormula(at: number): Reading {
		if (this.line.charAt(at + 1) !== '(') return null;
		const end = this.formulaEnd.from(at + 2);
		if (end < 0) return null;
		return { node: { type: 'INLINE_KATEX', value: this.line.slice(at + 2, end) }, end: end + 2 };
	}

	private readLink(at: number): Reading {
		const place = this.links.get(at);
		if (!place) return null;
		return { node: this.linkTo(place.url, this.line.slice(at + 1, place.labelEnd)), end: place.end };
	}

	private linkTo(url: string, text: string): Inline {
		const label = new InlineParser(text, this.budget).parse(BEGINNINGS_IN_LABEL);
		return label.length ? { type: 'LINK', value: { src: plainText(url), label } } : plainLink(url, text);
	}

	private readImage(at: number): Reading {
		const place = this.links.get(at + 1);
		if (!place) return null;
		return { node: { type: 'IMAGE', value: { src: plainText(place.url) } }, end: place.end };
	}

	/** `<url>`, `<url|label>` or a moment such as `<t:1735689600:f>`. */
	private readAngles(at: number): Reading {
		const [whole, target, label] = this.matchAt(/<([^<>|\s]+)(?:\|([^<>]+))?>/y, at) ?? [];
		if (!whole || !target) return null;
		const end = at + whole.length;
		const [, timestamp, format] =
			/^t:(-?\d{10}|-?\d{13}|\d{4}-\d\d-\d\dT[\d:.]+(?:Z|[-+]\d\d:?\d\d)?)(?::([a-zA-Z]))?$/.exec(target) ?? [];
		if (timestamp) {
			return { node: { type: 'TIMESTAMP', value: { timestamp, format: format ?? 't' } }, end };
		}
		if (!/^(?:[a-z][a-z\d+.-]+:|www\.)./i.test(target)) return null;
		return { node: label ? this.linkTo(target, label) : plainLink(target, target), end };
	}

	private readName(type: 'MENTION_USER' | 'MENTION_CHANNEL', at: number): Reading {
		if (/[\w&/@#.-]/.test(this.line.charAt(at - 1)) && at !== this.done) return null;
		// People of other workspaces are called "bob@example.org".
		const [name] = this.matchAt(/[\p{L}\p{M}\p{N}_.-]+(?:@[a-z\d-]+(?:\.[a-z\d-]+)+)?/iuy, at + 1) ?? [];
		const length = name ? this.withoutEnd(name).length : 0;
		if (!name || !length) return null;
		return { node: { type, value: plainText(name.slice(0, length)) }, end: at + 1 + length };
	}

	private readEmoji(at: number): Reading {
		const before = this.line.charAt(at - 1);
		// Times and addresses hold names between colons, too.
		if (at !== this.done && (isWordCharacter(before) || before === ':')) return null;
		const [whole, name] = this.matchAt(/:([-+\w]+):/y, at) ?? [];
		if (!whole || !name) return null;
		return { node: { type: 'EMOJI', value: plainText(name), shortCode: name }, end: at + whole.length };
	}

	/** An address that names its scheme. The scheme stands before the colon, in what counted as text so far. */
	private readAddress(at: number): Reading {
		if (!this.line.startsWith('://', at)) return null;
		const scheme = /(?<![a-z\d])[a-z][a-z\d+.-]*$/i.exec(this.line.slice(Math.max(this.done, at - 20), at))?.[0];
		return scheme ? this.readUrl(at - scheme.length, scheme.length + 3, '') : null;
	}

	private readWebAddress(at: number): Reading {
		return this.readUrl(at, 4, 'https://');
	}

	private readUrl(start: number, headLength: number, missingScheme: string): Reading {
		const [found = ''] = this.matchAt(/[^\s<>"`|]+/y, start) ?? [];
		const url = this.withoutEnd(found);
		if (url.length <= headLength) return null;
		return { node: plainLink(missingScheme + url, url), start, end: start + url.length };
	}

	private readEmail(at: number): Reading {
		const name = /[\w.+-]+$/.exec(this.line.slice(Math.max(this.done, at - 64), at))?.[0];
		const [domain] = this.matchAt(/@[a-z\d-]+(?:\.[a-z\d-]+)+/iy, at) ?? [];
		if (!name || !domain) return null;
		const address = name + domain;
		return { node: plainLink(`mailto:${address}`, address), start: at - name.length, end: at + domain.length };
	}

	/** Without the punctuation that ends a sentence, and the marks that end an emphasis. */
	private withoutEnd(word: string): string {
		let unopened = word.split(')').length - word.split('(').length;
		let end = word.length;
		for (; end > 0; end -= 1) {
			const last = word.charAt(end - 1);
			const isMark = EMPHASIS[last] !== undefined && this.runs.some(({ marks }) => marks.startsWith(last));
			if (last === ')' && unopened > 0) unopened -= 1;
			else if (!isMark && !/[.,;:!?'\]}]/.test(last)) break;
		}
		return word.slice(0, end);
	}

	private matchAt(pattern: RegExp, at: number): RegExpExecArray | null {
		pattern.lastIndex = at;
		return pattern.exec(this.line);
	}
}

const plainLink = (url: string, label: string): Inline => ({
	type: 'LINK',
	value: { src: plainText(url), label: plainText(label) }
});

/** An emphasised run shows text, links, names, emoji and further emphasis. All else is text there: nothing is lost. */
function emphasisable(node: Inline): Inline {
	switch (node.type) {
		case 'INLINE_CODE':
			return node.value;
		case 'INLINE_KATEX':
			return plainText(node.value);
		case 'IMAGE':
			return plainLink(node.value.src.value, node.value.src.value);
		case 'TIMESTAMP':
			return plainText(`<t:${node.value.timestamp}:${node.value.format}>`);
		default:
			return node;
	}
}

/** Neighbouring texts are one. */
function append(nodes: Inline[], node: Inline): void {
	const last = nodes.at(-1);
	if (node.type === 'PLAIN_TEXT' && last?.type === 'PLAIN_TEXT') {
		nodes[nodes.length - 1] = joined(last, node);
	} else {
		nodes.push(node);
	}
}

const joined = (first: PlainText, second: PlainText): PlainText => plainText(first.value + second.value);

/** Also before the first character of a line and after the last. */
const isBlank = (character: string): boolean => !character.trim();

/**
 * A mark inside a word is none: "2*3*4", "a_name_here". Scripts without capitals often write their words without blanks
 * between, so a mark counts next to them.
 */
const isWordCharacter = (character: string): boolean =>
	/\d/.test(character) || character.toLowerCase() !== character.toUpperCase();
