import type { Collection, Model } from '@nozbe/watermelondb';
import { findOrNull } from './lookups/findOrNull';
import database from './manager';
import { type ColumnValues, copyFields } from './models/columns';
import type { Server } from './models/servers/Server';
import { SERVERS_TABLE } from './tables';

type Changes<Row extends Model> = Partial<ColumnValues<Row>> | ((row: Row) => Partial<ColumnValues<Row>> | false);

/** Changes a row if it is still there: it is looked for within the write, as its owner may be on their way out. */
export async function changeRow<Row extends Model>(
	table: Collection<Row>,
	id: string,
	fields: Changes<Row>
): Promise<void> {
	await table.database.write(async () => {
		const row = await findOrNull(table, id);
		const changes = row && (typeof fields === 'function' ? fields(row) : fields);
		if (changes) await row.update(() => copyFields(row, changes));
	});
}

/** What this device notes of a workspace, by its address. */
export const changeServer = (address: string, fields: Changes<Server>): Promise<void> =>
	changeRow(database.servers.get(SERVERS_TABLE), address, fields);
