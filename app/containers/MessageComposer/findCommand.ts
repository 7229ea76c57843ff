import { findOrNull } from '@/database/lookups/findOrNull';
import { SLASH_COMMANDS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';

/** The workspace's command of this name, given without its slash. */
export const findCommand = (name: string, database: WorkspaceDatabase) =>
	findOrNull(database.get(SLASH_COMMANDS_TABLE), name);
