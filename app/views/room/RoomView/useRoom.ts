import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { loadedRow } from '@/database/lookups/loadedRow';
import { activeDatabase } from '@/database/manager';
import type { RoomFields, Subscription } from '@/database/models/workspace/Subscription';
import { quietRoomColumns } from '@/database/roomColumns';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { isReadOnly } from '@/helpers/roomRights';
import { SubscriptionType } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { OpenRoomParams } from '../params';

/** The room as its row holds it at one moment, or the little that is known before there is a row. */
export interface Room extends RoomFields {
	readonly rid: string;
	/** Only a stored room has one. */
	readonly id?: string;
}

/** Follows the room, also one that the user is yet to join. */
export function useRoom(params: OpenRoomParams) {
	const [room, setRoom] = useState(() => known(params));
	const [joined, setJoined] = useState(true);
	const { rid } = params;
	// A conversation that was just begun has no row yet, but nobody has to join it.
	const isDirect = room.t === SubscriptionType.DIRECT;

	useEffect(() => {
		const stored = activeDatabase().get(SUBSCRIPTIONS_TABLE).query(Q.where('id', rid));
		const watch = stored.observeWithColumns(quietRoomColumns).subscribe(([row]) => {
			if (row) setRoom(shown => keepEqual(shown, valuesOf(row)));
			setJoined(!!row || isDirect);
		});
		return () => watch.unsubscribe();
	}, [rid, isDirect]);

	return { room, joined, setJoined };
}

function known({ rid, t, name, fname, prid, room }: OpenRoomParams): Room {
	const row = loadedRow(activeDatabase().get(SUBSCRIPTIONS_TABLE), rid);
	return row ? valuesOf(row) : ({ t, name, fname, prid, ...room, rid } as Room);
}

/** The whole screen is drawn anew for another object. */
const keepEqual = (shown: Room, latest: Room): Room => (shallowEqual(shown, latest) ? shown : latest);

const valuesOf = (row: Subscription): Room => ({ ...row.asPlain(), id: row.id });

/** Whether the user can't write here. */
export function useReadOnly(room: Room): boolean {
	const user = useAppSelector(getUserSelector);
	const posters = useAppSelector(({ permissions }) => permissions['post-readonly']);
	return isReadOnly(room, user, posters);
}
