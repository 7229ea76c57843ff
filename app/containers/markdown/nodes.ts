interface Placed<Node> {
	readonly key: string;
	readonly node: Node;
	readonly index: number;
}

/**
 * The nodes of a list, each with a key for drawing. A tree never changes, so a node's place is name enough. A workspace's
 * tree may lack a list, or hold what is none; such a place shows nothing.
 */
export function placed<Node extends object>(nodes: readonly Node[] | null | undefined): readonly Placed<Node>[] {
	if (!Array.isArray(nodes)) return [];
	return nodes.flatMap((node: unknown, index) =>
		isNode<Node>(node) ? [{ key: `${'type' in node ? node.type : ''}-${index}`, node, index }] : []
	);
}

const isNode = <Node extends object>(value: unknown): value is Node => typeof value === 'object' && value !== null;

/** The text of a node that should be plain text. */
export const textOf = (node: { readonly value?: unknown } | null | undefined): string =>
	typeof node?.value === 'string' ? node.value : '';
