/** A page has no native shell that would ask for it. */
export function registerBackgroundTask(_name: string, _work: () => Promise<void>): void {}
