/** Compares versions of three numbers; several answers depend on what the workspace claims to be. */
export function isAtLeast(version: string, wanted: string): boolean {
	const numbers = (text: string) => text.split('.').map(part => Number.parseInt(part, 10) || 0);
	const [actual, least] = [numbers(version), numbers(wanted)];
	const place = least.findIndex((number, index) => number !== (actual[index] ?? 0));
	return place < 0 || (actual[place] ?? 0) > (least[place] ?? 0);
}
