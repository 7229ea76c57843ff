import { findOrNull } from '@/database/lookups/findOrNull';
import { SLASH_COMMANDS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { tellFailure } from '@/helpers/alerts';
import { isNetworkLost } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { loadSlashCommands } from '@/services/workspace/slashCommands';

/** The workspace's command of this name, given without its slash. Workspaces take capital letters for small ones. */
export async function findCommand(name: string, database: WorkspaceDatabase) {
	const table = database.get(SLASH_COMMANDS_TABLE);
	return (await findOrNull(table, name)) ?? findOrNull(table, name.toLowerCase());
}

/**
 * After a first login the list may still be on its way, or lost. What is meant for a command would go to the whole room. A
 * workspace that refuses its list has no commands for this user.
 */
export async function areCommandsKnown(workspace: ConnectedWorkspace): Promise<boolean> {
	try {
		const known = await workspace.database.get(SLASH_COMMANDS_TABLE).query().fetchCount();
		if (!known) await loadSlashCommands(workspace);
		return true;
	} catch (error) {
		if (!isNetworkLost(error)) return true;
		tellFailure(error);
		return false;
	}
}
