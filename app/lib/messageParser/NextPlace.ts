/**
 * The next place of something, for questions that come from ever later places. It remembers the last answer, so that
 * thousands of marks without their counterpart don't make the parser read the rest of the text thousands of times.
 */
export class NextPlace {
	private found = Number.NEGATIVE_INFINITY;

	/** `search` answers -1 when there is no further place. */
	constructor(private readonly search: (from: number) => number) {}

	from(place: number): number {
		if (this.found !== -1 && this.found < place) this.found = this.search(place);
		return this.found;
	}
}
