/** A page has no launch screen; until the app draws, the delivered page shows its bare background. */
export function keepBootSplash(): void {}

export function hideBootSplash(_options?: { fade?: boolean }): void {}
