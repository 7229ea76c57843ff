/** The system's readers and fonts go by the device's own language. */
export function tellLanguage(_code: string): void {}
