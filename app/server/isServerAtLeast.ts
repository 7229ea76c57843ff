/** For screens, which show the workspace in use. Whatever has a workspace of its own asks that one: it may have been left. */
import { compareServerVersion } from '@/lib/compareServerVersion';
import { store } from '@/store/holder';

/** Whether the workspace in use has the calls of this version. While its version isn't known it counts as older. */
export const isServerAtLeast = (version: string): boolean =>
	compareServerVersion(store.getState().server.version, 'greaterThanOrEqualTo', version);

/** Whether the workspace in use is known to be older than this version. */
export const isServerBelow = (version: string): boolean =>
	compareServerVersion(store.getState().server.version, 'lowerThan', version);
