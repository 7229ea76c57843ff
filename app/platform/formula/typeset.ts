/** Sets formulas in TeX notation as pictures. The typesetter is large: load this module only when there is a formula. */
import { liteAdaptor } from 'mathjax-full/js/adaptors/liteAdaptor.js';
import { RegisterHTMLHandler } from 'mathjax-full/js/handlers/html.js';
import { TeX } from 'mathjax-full/js/input/tex.js';
import 'mathjax-full/js/input/tex/ams/AmsConfiguration.js';
import 'mathjax-full/js/input/tex/boldsymbol/BoldsymbolConfiguration.js';
import 'mathjax-full/js/input/tex/cancel/CancelConfiguration.js';
import 'mathjax-full/js/input/tex/color/ColorConfiguration.js';
import 'mathjax-full/js/input/tex/configmacros/ConfigMacrosConfiguration.js';
import 'mathjax-full/js/input/tex/newcommand/NewcommandConfiguration.js';
import { mathjax } from 'mathjax-full/js/mathjax.js';
import { SVG } from 'mathjax-full/js/output/svg.js';

export interface Formula {
	/** An SVG document in which the formula itself has the colour "currentColor". */
	readonly svg: string;
	/** In units of the text size. */
	readonly width: number;
	readonly height: number;
}

const LONGEST_SOURCE = 2000;

/**
 * What a formula may come to once its macros are expanded, in nodes and letters. A source of the greatest length makes less
 * than this by itself, but macros that hold each other make millions of a few letters.
 */
const LARGEST_SIZE = 10_000;

/** In units of the text size. The longest source without a rule or a space of its own is narrower. */
const LARGEST_SIDE = 3000;

const adaptor = liteAdaptor();
RegisterHTMLHandler(adaptor);
const output = new SVG({ fontCache: 'none' });

/** Throws an error that says what is wrong with the source. */
export function typeset(source: string): Formula {
	if (source.length > LONGEST_SOURCE) throw new Error('Formula too long');
	const page = mathjax.document('', { InputJax: newReader(), OutputJax: output });
	const svg = withLines(adaptor.innerHTML(page.convert(source, { display: true })));
	const [, width, height] = /viewBox="\S+ \S+ (\S+) (\S+)"/.exec(svg) ?? [];
	const formula = { svg, width: Number(width) / 1000, height: Number(height) / 1000 };
	if (!(Math.max(formula.width, formula.height) < LARGEST_SIDE)) throw new Error('Formula too large');
	return formula;
}

/** The typesetter leaves the lines of tables to the style sheet of a page, and a picture has none. */
const withLines = (svg: string): string =>
	svg
		.replace(/(?=data-(?:line|frame)=")/g, 'fill="none" stroke-width="70" ')
		.replaceAll('class="mjx-dashed"', 'stroke-dasharray="140"')
		.replaceAll('class="mjx-dotted"', 'stroke-linecap="round" stroke-dasharray="0,140"');

/** What a formula defines, perhaps anew, holds as long as its reader: the next formula needs another one. */
function newReader() {
	const reader = new TeX({
		packages: ['base', 'ams', 'boldsymbol', 'cancel', 'color', 'configmacros', 'newcommand'],
		// People also write for a typesetter that knows these.
		macros: { overlinesegment: ['\\overline{#1}', 1], underlinesegment: ['\\underline{#1}', 1] },
		formatError(_reader: unknown, error: { message: string }) {
			throw new Error(error.message);
		}
	});
	const { nodeFactory } = reader.parseOptions;
	const create = nodeFactory.create.bind(nodeFactory);
	let size = 0;
	nodeFactory.create = (kind, ...rest) => {
		// A text is drawn letter by letter.
		size += kind === 'text' ? String(rest[0]).length : 1;
		if (size > LARGEST_SIZE) throw new Error('Formula too long');
		return create(kind, ...rest);
	};
	return reader;
}
