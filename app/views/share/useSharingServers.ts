import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import database from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import { SERVERS_TABLE } from '@/database/tables';
import { isSignedInTo } from '@/services/session/storedSession';

/** The workspaces whose rooms this device knows, as far as the user is signed in there. */
export function useSharingServers(): readonly Server[] {
	const [servers, setServers] = useState<readonly Server[]>([]);
	useEffect(() => {
		const known = database.servers.get<Server>(SERVERS_TABLE).query(Q.where('rooms_updated_at', Q.notEq(null)));
		const watch = known.observe().subscribe(rows => setServers(rows.filter(({ id }) => isSignedInTo(id))));
		return () => watch.unsubscribe();
	}, []);
	return servers;
}
