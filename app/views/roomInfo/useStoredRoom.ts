import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { loadedRow } from '@/database/lookups/loadedRow';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { quietRoomColumns } from '@/database/roomColumns';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { useWorkspace } from '@/server/useWorkspace';
import type { KnownRoom } from './params';

/**
 * The room as its row holds it, now and whenever it changes. Null when the device has no such room: the user doesn't
 * belong to it. Undefined until that is known. Give `columns` for others than those that most screens show.
 */
export function useStoredRoom(rid: string | undefined, columns = quietRoomColumns): KnownRoom | null | undefined {
	const { database } = useWorkspace();
	const [shown, setShown] = useState<KnownRoom | null | undefined>(() => {
		const row = rid ? loadedRow(database.get(SUBSCRIPTIONS_TABLE), rid) : undefined;
		return row && valuesOf(row);
	});

	useEffect(() => {
		if (!rid) return;
		const rows = database.get(SUBSCRIPTIONS_TABLE).query(Q.where('id', rid));
		const watch = rows.observeWithColumns(columns).subscribe(([row]) => {
			const latest = row ? valuesOf(row) : null;
			setShown(known => (known && latest && shallowEqual(known, latest) ? known : latest));
		});
		return () => watch.unsubscribe();
	}, [database, rid, columns]);

	return rid ? shown : undefined;
}

const valuesOf = (row: Subscription): KnownRoom => ({ ...row.asPlain(), id: row.id });
