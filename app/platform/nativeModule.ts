import { requireOptionalNativeModule } from 'expo';

/** A module of the app's native shell, or null in builds without it. */
export const findNativeModule = <Module extends object>(name: string): Module | null =>
	requireOptionalNativeModule<Module>(name);
