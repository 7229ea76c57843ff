import { findOrNull } from '@/database/lookups/findOrNull';
import { activeDatabase } from '@/database/manager';
import { SLASH_COMMANDS_TABLE } from '@/database/tables';

/** The workspace's command of this name, given without its slash. */
export const findCommand = (name: string, database = activeDatabase()) =>
	findOrNull(database.get(SLASH_COMMANDS_TABLE), name);
