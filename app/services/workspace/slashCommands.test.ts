/*
 * Starts from two outdated rows, fetches the workspace's commands and compares the table with
 * them, then fetches once more after the session has ended.
 */
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { getSlashCommands } from './slashCommands';

test("makes the table equal to the workspace's list", async () => {
	const workspace = await startSession();
	await signIn('alice');
	const commands = activeDatabase().get('slash_commands');
	// The workspace knows 'invite', which must get a new description, but not 'leave-nothing',
	// which must go.
	const records = ['invite', 'leave-nothing'].map(command => ({ command, description: 'Old' }));
	await storeRecords(commands, { records, idOf: ({ command }) => command });

	const own = connectedWorkspace();
	await getSlashCommands(own);
	const rows = await commands.query().fetch();
	expect(rows.length).toBeGreaterThan(1);
	expect(rows.map(({ id }) => id)).not.toContain('leave-nothing');
	expect((await commands.find('invite')).description).not.toBe('Old');

	await endSession(workspace);
	// Without a session the call must neither throw nor empty the table.
	await getSlashCommands(own);
	expect(await commands.query().fetchCount()).toBe(rows.length);
});
