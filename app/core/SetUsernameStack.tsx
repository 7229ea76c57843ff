/*
 * Opens the stack of the username place on its first view.
 */
import { ScreenStack } from './stacks';

export const SetUsernameStack = () => <ScreenStack place='username' first='SetUsernameView' />;
