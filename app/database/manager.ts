import logger from '@nozbe/watermelondb/utils/common/logger';
import { openServersDatabase, type ServersDatabase } from './serversDatabase';
import { openWorkspaceDatabase, type WorkspaceDatabase } from './workspaceDatabase';

const SERVERS_NAME = 'default';

/** The database of the known workspaces, and that of the workspace in use. */
class DatabaseManager {
	readonly servers: ServersDatabase = openServersDatabase(`${SERVERS_NAME}.db`);
	#active?: WorkspaceDatabase;

	/** Nothing before the first connection. It changes with the workspace, so read it anew for every piece of work. */
	get active(): WorkspaceDatabase | undefined {
		return this.#active;
	}

	setActiveDB(server: string): void {
		this.#active = getDatabase(server);
	}
}

logger.silence();
const database = new DatabaseManager();

export default database;

/** `database.active` for work that makes no sense without a workspace. */
export function activeDatabase(): WorkspaceDatabase {
	if (!database.active) throw new Error('No workspace is connected');
	return database.active;
}

export function getDatabase(server = ''): WorkspaceDatabase {
	const name = server.replace(/^(\w+:)?\/\//, '').replaceAll('/', '.');
	// A host of that name must not open the list of workspaces. With the dot it has the file of its own address written
	// with a closing slash.
	return openWorkspaceDatabase(`${name === SERVERS_NAME ? `${name}.` : name}.db`);
}
