/** The commands that people may type after a slash. */
import * as v from 'valibot';
import { storeRecords } from '@/database/storeRecords';
import { SLASH_COMMANDS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

const commandsReply = v.looseObject({
	success: v.optional(v.boolean()),
	commands: v.optional(
		v.array(
			v.looseObject({
				command: v.string(),
				params: v.optional(v.string()),
				description: v.optional(v.string()),
				clientOnly: v.optional(v.boolean()),
				providesPreview: v.optional(v.boolean()),
				appId: v.optional(v.string())
			})
		)
	)
});

/** Makes the table equal to the workspace's list. An empty list is taken for a fault of the workspace, and kept out. */
export async function loadSlashCommands(workspace: ConnectedWorkspace): Promise<void> {
	const { success, commands } = checkOrThrow(commandsReply, await workspace.get('commands.list'), 'commands.list');
	if (!success || !commands?.length) return;
	await storeRecords(workspace.database.get(SLASH_COMMANDS_TABLE), {
		records: commands,
		idOf: ({ command }) => command,
		isGone: () => true
	});
}

/** The same for whoever can do without. */
export const getSlashCommands = (workspace: ConnectedWorkspace): Promise<void> =>
	loadSlashCommands(workspace).catch(log);
