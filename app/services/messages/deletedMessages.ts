/**
 * What a workspace has said to be deleted while the app runs. The answer to a request may be older than that and still
 * bring the message, which nobody would then remove any more.
 */
import type { Database } from '@nozbe/watermelondb';

const deleted = new WeakMap<Database, Set<string>>();

export function noteDeleted(database: Database, ids: Iterable<string>): void {
	const known = deleted.get(database) ?? new Set();
	for (const id of ids) known.add(id);
	deleted.set(database, known);
}

export const isDeleted = (database: Database, id: string): boolean => deleted.get(database)?.has(id) ?? false;
