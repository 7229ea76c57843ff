import { ScreenStack } from './stacks';

/** The way of what another app shares into a room. */
export const ShareExtensionStack = () => <ScreenStack place='share' first='ShareListView' />;
