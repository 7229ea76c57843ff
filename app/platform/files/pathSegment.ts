/** A file's name, which may come from anywhere, as the last part of an address: never another folder. */
export function pathSegment(name: string): string {
	const [label = ''] = /[^/\\]*$/.exec(name) ?? [];
	return encodeURIComponent(/^\.*$/.test(label) ? 'file' : withoutHalves(label));
}

/** Texts that were cut at some number of characters may end in half of one, which can't be part of an address. */
export const withoutHalves = (text: string): string =>
	text.replace(/[\uD800-\uDBFF][\uDC00-\uDFFF]|[\uD800-\uDFFF]/g, part => (part.length === 2 ? part : ''));
