import { workspaceSchema } from './schema/workspaceSchema';
import { SUBSCRIPTIONS_TABLE } from './tables';

/** Columns that change with every message and every reading of the room. */
const BUSY = new Set([
	'last_message',
	'room_updated_at',
	'ls',
	'last_open',
	'alert',
	'unread',
	'user_mentions',
	'group_mentions',
	'draft_message',
	'last_thread_sync'
]);

/** For screens that show a room: with these alone a busy room doesn't draw them again and again. */
export const quietRoomColumns = Object.keys(workspaceSchema.tables[SUBSCRIPTIONS_TABLE]?.columns ?? {}).filter(
	name => !BUSY.has(name)
);
