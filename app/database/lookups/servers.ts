import database from '../manager';
import type { Server } from '../models/servers/Server';
import type { User } from '../models/servers/User';
import { LOGGED_USERS_TABLE, SERVERS_TABLE } from '../tables';
import { findOrNull } from './findOrNull';

export function getServerById(address: string): Promise<Server | null> {
	return findOrNull(database.servers.get(SERVERS_TABLE), address);
}

/** A user who is signed in to one of the workspaces. */
export function getLoggedUserById(userId: string): Promise<User | null> {
	return findOrNull(database.servers.get(LOGGED_USERS_TABLE), userId);
}
