import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** The native shell looks the root component up by this name and runs it when its window is there. */
export function registerRoot(name: string, component: ComponentType): void {
	AppRegistry.registerComponent(name, () => component);
}
