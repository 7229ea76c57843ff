/**
 * An update of the app may bring new columns. Those of the rooms stay empty until all rooms are fetched once more, as a
 * workspace otherwise sends only what has changed.
 */
import { workspaceSchema } from '@/database/schema/workspaceSchema';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';

/** The version of the schema with which the rooms were last stored. */
const KEY = 'rooms schema';

export const lacksColumns = async ({ localStorage }: WorkspaceDatabase): Promise<boolean> =>
	(await localStorage.get<number>(KEY)) !== workspaceSchema.version;

export async function noteColumns(database: WorkspaceDatabase): Promise<void> {
	if (await lacksColumns(database)) await database.localStorage.set(KEY, workspaceSchema.version);
}
