/*
 * Keeps a short list of past workspaces in state, filled from the local database. One search
 * without text is asked for after mounting, and further ones go through the same debounce. A
 * deletion goes to the database first and then trims the list.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import database from '@/database/manager';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import { sanitizeLikeString } from '@/database/nameSearch';
import { SERVERS_HISTORY_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';

const SHOWN_AT_ONCE = 3;

/** The workspaces that somebody has last signed in to from here, as far as they match what is being typed. */
export function useServersHistory() {
	const [serversHistory, setServersHistory] = useState<ServersHistory[]>([]);

	const queryServerHistory = useDebounce((text?: string) => {
		findServersHistory(text).then(setServersHistory, log);
	}, textInputDebounceTime);

	useEffect(() => queryServerHistory(), [queryServerHistory]);

	async function deleteServerHistory(item: ServersHistory): Promise<void> {
		try {
			await database.servers.write(() => item.destroyPermanently());
			// The list is a fetched snapshot that doesn't follow the table, so the row is taken
			// out by hand. Of three entries two remain until the next search.
			setServersHistory(items => items.filter(({ id }) => id !== item.id));
		} catch (error) {
			log(error);
		}
	}

	return { serversHistory, queryServerHistory, deleteServerHistory };
}

/**
 * Typing "chat" searches for "%chat%", which matches anywhere in the address.
 */
function findServersHistory(text?: string): Promise<ServersHistory[]> {
	return database.servers
		.get(SERVERS_HISTORY_TABLE)
		.query(
			Q.where('username', Q.notEq(null)),
			...(text ? [Q.where('url', Q.like(`%${sanitizeLikeString(text)}%`))] : []),
			Q.sortBy('updated_at', Q.desc),
			Q.take(SHOWN_AT_ONCE)
		)
		.fetch();
}
