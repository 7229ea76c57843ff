/*
 * Creates a row that belongs to a room, whatever its table, as part of the caller's batch of
 * changes.
 */
import type { Collection, Model, Relation } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import type { RowChanges } from '@/database/writeChanges';

export type RowInRoom = Model & { readonly subscription: Relation<Subscription> };

export const createInRoom = <Row extends RowInRoom>(
	changes: RowChanges,
	table: Collection<Row>,
	rid: string,
	{ id, fields }: { readonly id: string; readonly fields: object }
): Row =>
	changes.create(table, id, row => {
		// The subscription's row has the room's id, so nothing is looked up.
		row.subscription.id = rid;
		copyFields(row, fields);
	});
