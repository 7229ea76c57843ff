/** A page has no native shell. */
export const findNativeModule = <Module extends object>(_name: string): Module | null => null;
