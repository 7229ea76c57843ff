/** The names of the numbers by which realtime streams tell a user's status. */
export const STATUSES = ['offline', 'online', 'away', 'busy', 'disabled'] as const;

/** The texts that name a presence. What has none, such as one that is still unknown, is not told in words. */
export const STATUS_I18N_KEYS: ReadonlyMap<string, 'Online' | 'Away' | 'Busy' | 'Offline' | 'Disabled'> = new Map([
	['online', 'Online'],
	['away', 'Away'],
	['busy', 'Busy'],
	['offline', 'Offline'],
	['disabled', 'Disabled']
]);
