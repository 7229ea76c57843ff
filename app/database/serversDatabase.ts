/*
 * Joins the servers schema, its migrations and its models, and leaves to `openDatabase` that a
 * repeated file name gives the same object.
 */
import { Server } from './models/servers/Server';
import { ServersHistory } from './models/servers/ServersHistory';
import { User } from './models/servers/User';
import { openDatabase, type TypedDatabase } from './openDatabase';
import { serversMigrations } from './schema/serversMigrations';
import { serversSchema } from './schema/serversSchema';

/**
 * Exists for the compiler alone: a model added here must also join `modelClasses` below.
 */
interface Tables {
	servers: Server;
	users: User;
	servers_history: ServersHistory;
}

export type ServersDatabase = TypedDatabase<Tables>;

export function openServersDatabase(fileName: string): ServersDatabase {
	return openDatabase<Tables>({
		fileName,
		schema: serversSchema,
		migrations: serversMigrations,
		modelClasses: [Server, User, ServersHistory]
	});
}
