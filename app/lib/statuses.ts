/** The names of the numbers by which realtime streams tell a user's status. */
export const STATUSES = ['offline', 'online', 'away', 'busy', 'disabled'] as const;
