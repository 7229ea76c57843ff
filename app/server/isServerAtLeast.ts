/** For screens, which show the workspace in use. Whatever has a workspace of its own asks that one. */
import { Sdk } from './service';

/** Whether it has the calls of this version. While its version isn't known it counts as older. */
export const isServerAtLeast = (version: string): boolean => Sdk.isAtLeast(version);

/** Whether it is known to be older than this version. */
export const isServerBelow = (version: string): boolean => Sdk.isBelow(version);
