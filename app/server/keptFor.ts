import type { ConnectedWorkspace } from './connectedWorkspace';

/**
 * What a module keeps for each workspace: it hangs on that, and goes with it. What has to outlast a switch there and back,
 * such as an upload, is kept by the workspace's address instead.
 */
export function keptFor<Kept>(begin: (workspace: ConnectedWorkspace) => Kept): (workspace: ConnectedWorkspace) => Kept {
	const kept = new WeakMap<ConnectedWorkspace, Kept>();
	return workspace => {
		const known = kept.get(workspace) ?? begin(workspace);
		kept.set(workspace, known);
		return known;
	};
}
