import type { Collection, Model } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { storeRecords } from '@/database/storeRecords';

interface Identified {
	readonly _id: string;
}

/** How a workspace answers the question what has changed in one of its lists. */
export interface Changes<Fields extends Identified> {
	readonly update?: readonly Fields[];
	readonly remove?: readonly Identified[];
}

export const changesOf = <Fields extends v.GenericSchema>(fields: Fields) => ({
	update: v.optional(v.array(fields)),
	remove: v.optional(v.array(v.looseObject({ _id: v.string() })))
});

/** Resolves with whether there was anything to store. */
export async function storeChanges<Row extends Model, Fields extends Identified>(
	table: Collection<Row>,
	{ update = [], remove = [] }: Changes<Fields>
): Promise<boolean> {
	if (!update.length && !remove.length) return false;
	const removed = new Set(remove.map(({ _id }) => _id));
	await storeRecords(table, { records: update, idOf: ({ _id }) => _id, isGone: id => removed.has(id) });
	return true;
}
