import { type Given, optionalNumber } from './given';

interface Page<Entry> {
	page: Entry[];
	/** What the answer says about the page. */
	place: { count: number; offset: number; total: number };
}

/** The part of a long list that the caller asks for by `offset` and `count`. */
export function pageOf<Entry>(entries: readonly Entry[], given: Given, usualCount = 50): Page<Entry> {
	const offset = optionalNumber(given, 'offset') ?? 0;
	const page = entries.slice(offset, offset + (optionalNumber(given, 'count') ?? usualCount));
	return { page, place: { count: page.length, offset, total: entries.length } };
}
