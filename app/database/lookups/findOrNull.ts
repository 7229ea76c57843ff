import type { Collection, Model } from '@nozbe/watermelondb';

/** A find rejects when there is no such row; a lookup answers null. */
export async function findOrNull<Row extends Model>(table: Collection<Row>, id: string): Promise<Row | null> {
	try {
		return await table.find(id);
	} catch {
		return null;
	}
}
