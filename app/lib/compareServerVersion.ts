/**
 * Whether the workspace's version is older than `target`, or the same or newer. Only the three numbers
 * count, since a pre-release already has the calls of its version. While no version is known, both
 * questions get the answer no.
 */
export function compareServerVersion(
	version: string | null | undefined,
	method: 'lowerThan' | 'greaterThanOrEqualTo',
	target: string
): boolean {
	const ours = numbersOf(version);
	const theirs = numbersOf(target);
	if (!ours || !theirs) return false;
	const differing = ours.findIndex((part, index) => part !== theirs[index]);
	const isOlder = differing >= 0 && (ours[differing] ?? 0) < (theirs[differing] ?? 0);
	return method === 'lowerThan' ? isOlder : !isOlder;
}

function numbersOf(version: string | null | undefined): number[] | null {
	const match = /^\s*v?(\d+)(?:\.(\d+))?(?:\.(\d+))?/.exec(version ?? '');
	return match && [1, 2, 3].map(group => Number(match[group] ?? 0));
}
