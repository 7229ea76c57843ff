import type { Collection, Model, Relation } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { prepareRow } from '@/database/prepareRow';

/** Prepares a new row of a table whose rows belong to a room. */
export const prepareInRoom = <Row extends Model & { readonly subscription: Relation<Subscription> }>(
	table: Collection<Row>,
	rid: string,
	{ id, fields }: { readonly id: string; readonly fields: object }
): Row =>
	prepareRow(table, id, row => {
		row.subscription.id = rid;
		copyFields(row, fields);
	});
