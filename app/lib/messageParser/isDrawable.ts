const MOST_OBJECTS = 20_000;
const DEEPEST = 40;

/**
 * Whether a workspace's tree can be drawn in no time. It comes from whatever somebody wrote; where that was made to harm,
 * the client's own parser, which keeps within bounds, takes its place.
 */
export function isDrawable(tree: object): boolean {
	let level: readonly unknown[] = [tree];
	let objects = 0;
	for (let depth = 0; level.length; depth += 1) {
		objects += level.length;
		if (depth > DEEPEST || objects > MOST_OBJECTS) return false;
		level = level.flatMap(value => (value && typeof value === 'object' ? Object.values(value) : []));
	}
	return true;
}
