/**
 * The browser stores the list of workspaces a moment after a login, and a damaged disk may take it for good. The logins
 * themselves lie elsewhere and are written at once, so whoever is signed in finds their workspaces again.
 */
import database from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { SERVERS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import { LocalAuthConstants } from './localAuthentication';
import { DEFAULT_AUTO_LOCK } from './lockSettings';
import { signedInAddresses } from './storedSession';

/** All else about a workspace comes from itself. */
export async function recoverWorkspaces(): Promise<void> {
	const table = database.servers.get(SERVERS_TABLE);
	const known = await table.query().fetchIds();
	const missing = signedInAddresses().filter(address => !known.includes(address));
	if (!missing.length) return;
	// With the whole list it is lost which of them lie behind the passcode.
	const isBehindLock = !known.length && UserPreferences.contains(LocalAuthConstants.PASSCODE_KEY);
	const lock = { autoLock: true, autoLockTime: DEFAULT_AUTO_LOCK, lastLocalAuthenticatedSession: new Date(0) };
	const records = missing.map(address => ({ address, ...(isBehindLock && lock) }));
	await storeRecords(table, { records, idOf: ({ address }) => address });
}
