/** The commands that people may type after a slash. */
import { storeRecords } from '@/database/storeRecords';
import { SLASH_COMMANDS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';

interface CommandRecord {
	readonly command: string;
	readonly params?: string;
	readonly description?: string;
	readonly clientOnly?: boolean;
	readonly providesPreview?: boolean;
	readonly appId?: string;
}

/** Makes the table equal to the workspace's list. An empty list is taken for a fault of the workspace, and kept out. */
export async function getSlashCommands(): Promise<void> {
	try {
		const workspace = connectedWorkspace();
		const { success, commands } = await workspace.get<{ success: boolean; commands: CommandRecord[] }>('commands.list');
		if (!success || !commands?.length) return;
		await storeRecords(workspace.database.get(SLASH_COMMANDS_TABLE), {
			records: commands,
			idOf: ({ command }) => command,
			isGone: () => true
		});
	} catch (error) {
		log(error);
	}
}
