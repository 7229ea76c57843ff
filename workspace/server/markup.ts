/** Small web pages for people's browsers. */
import { RawReply } from './family';

/** A piece of a page that may stand in it as it is. */
export class Markup {
	constructor(readonly text: string) {}
}

type Part = string | Markup | readonly Markup[];

/** A template for pieces of a page. Texts in it, which people may have written, can't become tags. */
export function html(constant: TemplateStringsArray, ...parts: readonly Part[]): Markup {
	return new Markup(constant.reduce((text, next, index) => text + toMarkup(parts[index - 1] ?? '') + next));
}

function toMarkup(part: Part): string {
	if (part instanceof Markup) return part.text;
	if (typeof part !== 'string') return part.map(({ text }) => text).join('\n');
	return part.replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`);
}

export function webPage(title: string, content: Markup, status = 200): RawReply {
	const page = html`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light dark">
<link rel="icon" href="/assets/favicon.svg">
<title>${title}</title>
<style>
	body { font: 16px/1.5 system-ui, sans-serif; max-width: 40rem; margin: 0 auto; padding: 24px; overflow-wrap: anywhere }
	article { border-top: 1px solid #8885; padding: 16px 0 }
	h2 { font-size: 1.1rem; margin: 0 }
	small { opacity: .7 }
	input, select, button { font: inherit; padding: 10px 14px; box-sizing: border-box }
	label, input, select { display: block; width: 100% }
	label + label { margin-top: 12px }
	button { margin-top: 16px }
	[role=alert] { color: #d4372c }
</style>
<h1>${title}</h1>
${content}
</html>
`;
	return new RawReply('text/html; charset=utf-8', page.text, status);
}
