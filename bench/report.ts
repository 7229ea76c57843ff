/** Times or sizes of the client and of the bare page, of as many runs each. */
export interface SideBySide {
	readonly client: number[];
	readonly bare: number[];
}

export function median(values: readonly number[]): number {
	const sorted = [...values].sort((one, other) => one - other);
	const middle = sorted.length / 2;
	return ((sorted[Math.ceil(middle - 1)] ?? 0) + (sorted[Math.floor(middle)] ?? 0)) / 2;
}

export interface Figure {
	readonly what: string;
	readonly client: string;
	readonly bare: string;
	readonly ratio: number;
	readonly limit: number;
}

export function compareTimes(what: string, { client, bare }: SideBySide, limit: number): Figure {
	const ratio = usual(client) / usual(bare);
	return { what, client: milliseconds(client), bare: milliseconds(bare), ratio, limit };
}

const milliseconds = (times: readonly number[]) => `${usual(times).toFixed(0)} ms`;

/**
 * The mean without the outliers. The screen takes a new picture at fixed times only, so short waits spread evenly over the
 * time between two of them, where the median of a few runs is anywhere.
 */
function usual(times: readonly number[]): number {
	const outliers = Math.floor(times.length / 10);
	const rest = [...times].sort((one, other) => one - other).slice(outliers, times.length - outliers);
	return rest.reduce((sum, time) => sum + time, 0) / rest.length;
}

/** Prints the figures. True when all of them keep their limits. */
export function printReport(figures: readonly Figure[]): boolean {
	const rows = figures.map(({ what, client, bare, ratio, limit }) => [
		what,
		client,
		bare,
		ratio.toFixed(2),
		`at most ${limit}`,
		ratio <= limit ? 'kept' : 'MISSED'
	]);
	const table = [['', 'client', 'bare', 'ratio', 'limit', ''], ...rows];
	const widths = (table[0] ?? []).map((_, column) => Math.max(...table.map(row => row[column]?.length ?? 0)));
	for (const row of table) console.log(row.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join('  '));
	return figures.every(({ ratio, limit }) => ratio <= limit);
}
