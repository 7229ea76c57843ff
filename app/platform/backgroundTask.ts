import { AppRegistry } from 'react-native';

/** Work that the native shell has the app do, also while it has no window. */
export function registerBackgroundTask(name: string, work: () => Promise<void>): void {
	AppRegistry.registerHeadlessTask(name, () => work);
}
