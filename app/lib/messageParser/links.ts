export interface LinkPlace {
	/** Where the label's closing bracket stands. */
	readonly labelEnd: number;
	readonly url: string;
	readonly end: number;
}

/** A title, which nothing shows, may follow the address. */
const TITLED = /^(\S+)\s+(?:"[^"]*"|'[^']*')$/;

/**
 * Every `[label](url)` of a line by its first bracket, found in one go whatever else the line holds. `most` is how many
 * brackets and blanks are looked at.
 */
export function findLinks(line: string, most: number): ReadonlyMap<number, LinkPlace> {
	const links = new Map<number, LinkPlace>();
	if (!line.includes('](')) return links;

	const squares: number[] = [];
	const rounds: number[] = [];
	const labels = new Map<number, { start: number; labelEnd: number }>();
	let lastBlank = -1;
	let looks = 0;
	for (const { 0: character, index } of line.matchAll(/[[\]()\s]/g)) {
		looks += 1;
		if (looks > most) break;
		if (character === '[') squares.push(index);
		else if (character === '(') rounds.push(index);
		else if (character === ']') {
			const start = squares.pop();
			if (start !== undefined) labels.set(index + 1, { start, labelEnd: index });
		} else if (character === ')') {
			const opened = rounds.pop();
			const label = opened === undefined ? undefined : labels.get(opened);
			if (opened === undefined || !label || index === opened + 1) continue;
			const inside = line.slice(opened + 1, index);
			const url = lastBlank > opened ? TITLED.exec(inside)?.[1] : inside;
			if (url) links.set(label.start, { labelEnd: label.labelEnd, url, end: index + 1 });
		} else lastBlank = index;
	}
	return links;
}
