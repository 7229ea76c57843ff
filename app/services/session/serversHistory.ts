/** The addresses used before, so that nobody has to type one a second time. They outlast a logout. */
import { Q } from '@nozbe/watermelondb';
import { getServerById } from '@/database/lookups/servers';
import database from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import { SERVERS_HISTORY_TABLE } from '@/database/tables';
import log from '@/lib/log';

export const rememberServer = (url: string): Promise<void> =>
	changeHistory(url, async (known, iconURL) => {
		if (!known) await history().create(row => copyFields(row, { url, iconURL }));
	});

/** Their name is filled in when the address is picked. */
export const rememberUser = (url: string, username?: string): Promise<void> =>
	changeHistory(url, async (known, iconURL) => {
		await known?.update(() => copyFields(known, { username, ...(iconURL && { iconURL }) }));
	});

/** For a workspace that the user wants gone from the device. */
export const forgetServer = (url: string): Promise<void> =>
	changeHistory(url, async known => {
		await known?.destroyPermanently();
	});

const history = () => database.servers.get(SERVERS_HISTORY_TABLE);

/** Nobody is kept from signing in because of the history, so a failure is only logged. */
async function changeHistory(
	url: string,
	change: (known: ServersHistory | undefined, iconURL?: string | null) => Promise<void>
): Promise<void> {
	try {
		await database.servers.write(async () => {
			const [known] = await history().query(Q.where('url', url)).fetch();
			await change(known, (await getServerById(url))?.iconURL);
		});
	} catch (error) {
		log(error);
	}
}
