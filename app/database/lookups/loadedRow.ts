import type { Collection, Model } from '@nozbe/watermelondb';

/** The row if it has been read before, for a first picture that needn't wait for the database. */
export const loadedRow = <Row extends Model>(table: Collection<Row>, id: string): Row | undefined =>
	table._cache.get(id);
