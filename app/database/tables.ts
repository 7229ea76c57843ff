/**
 * The names of all tables. They stand apart from the models, because models refer to each other's tables while
 * their classes are still being defined.
 */
export const SUBSCRIPTIONS_TABLE = 'subscriptions';
export const ROOMS_TABLE = 'rooms';
export const MESSAGES_TABLE = 'messages';
export const THREADS_TABLE = 'threads';
export const THREAD_MESSAGES_TABLE = 'thread_messages';
export const CUSTOM_EMOJIS_TABLE = 'custom_emojis';
export const FREQUENTLY_USED_EMOJIS_TABLE = 'frequently_used_emojis';
export const UPLOADS_TABLE = 'uploads';
export const SETTINGS_TABLE = 'settings';
export const ROLES_TABLE = 'roles';
export const PERMISSIONS_TABLE = 'permissions';
export const SLASH_COMMANDS_TABLE = 'slash_commands';
/** Other people seen in a workspace. */
export const USERS_TABLE = 'users';

/** Where each table of messages names their room. */
export const ROOM_COLUMNS = {
	[MESSAGES_TABLE]: 'rid',
	[THREADS_TABLE]: 'rid',
	[THREAD_MESSAGES_TABLE]: 'subscription_id'
} as const;

/** The signed-in user of each workspace, in the servers database. */
export const LOGGED_USERS_TABLE = 'users';
export const SERVERS_TABLE = 'servers';
export const SERVERS_HISTORY_TABLE = 'servers_history';
