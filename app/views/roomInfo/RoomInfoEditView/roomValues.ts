/** The settings of a room as its form holds them, and what of them has to be saved. */
import { getRoomTitle } from '@/helpers/rooms';
import { random } from '@/lib/random';
import type { RoomSettings } from '@/server/calls/rooms';
import { SubscriptionType } from '@/store/enums';
import type { KnownRoom } from '../params';

export type RoomValues = {
	name: string;
	topic: string;
	announcement: string;
	description: string;
	joinCode: string;
	/** Everybody may come in. */
	t: boolean;
	readOnly: boolean;
	reactWhenReadOnly: boolean;
	encrypted: boolean;
	/** The kinds of messages that the room doesn't show. */
	systemMessages: readonly string[];
};

/** Nobody is told a room's code. Something has to stand in its field all the same, so that it can be removed. */
export const standInFor = (hasCode: boolean): string => (hasCode ? random(15) : '');

/** What the user has put in: whatever they do to the stand-in, none of it belongs to the new code. */
export function typedOver(standIn: string, text: string): string {
	let start = 0;
	while (start < text.length && text[start] === standIn[start]) start++;
	let end = 0;
	const most = Math.min(text.length, standIn.length) - start;
	while (end < most && text.at(-1 - end) === standIn.at(-1 - end)) end++;
	return text.slice(start, text.length - end);
}

export const valuesOf = (room: KnownRoom): RoomValues => ({
	name: getRoomTitle(room) ?? '',
	topic: room.topic ?? '',
	announcement: room.announcement ?? '',
	description: room.description ?? '',
	joinCode: standInFor(!!room.joinCodeRequired),
	t: room.t !== SubscriptionType.GROUP,
	readOnly: !!room.ro,
	reactWhenReadOnly: !!room.reactWhenReadOnly,
	encrypted: !!room.encrypted,
	systemMessages: Array.isArray(room.sysMes) ? room.sysMes : []
});

/** What everybody may read is no secret, whatever the user has chosen for a private room. */
export const isEncrypted = ({ t: isPublic, encrypted }: RoomValues): boolean => !isPublic && encrypted;

const differs = (name: keyof RoomValues, one: RoomValues, other: RoomValues): boolean =>
	String(one[name]) !== String(other[name]);

/** What the user has gone on to write while the form was being saved. */
export const editsSince = (sent: RoomValues, now: RoomValues): Partial<RoomValues> =>
	Object.fromEntries(Object.entries(now).filter(([name]) => differs(name as keyof RoomValues, sent, now)));

/**
 * Only what the user has changed since the form was filled: whatever else is different by now, somebody else has changed
 * meanwhile.
 * @param room As it is now. Somebody may have encrypted it while the user was about to make it public.
 */
export function settingsToSave(filled: RoomValues, now: RoomValues, room: Pick<KnownRoom, 'encrypted'>): RoomSettings {
	const opensSecret = now.t && !filled.t && !!room.encrypted;
	const changed = (name: keyof RoomValues) => differs(name, now, filled);
	return {
		...(changed('name') && { roomName: now.name }),
		...(changed('description') && { roomDescription: now.description }),
		...(changed('topic') && { roomTopic: now.topic }),
		...(changed('announcement') && { roomAnnouncement: now.announcement }),
		...(changed('t') && { roomType: now.t ? 'c' : 'p' }),
		...(changed('readOnly') && { readOnly: now.readOnly }),
		...(changed('reactWhenReadOnly') && { reactWhenReadOnly: now.reactWhenReadOnly }),
		...(changed('systemMessages') && { systemMessages: now.systemMessages }),
		...(changed('joinCode') && { joinCode: now.joinCode }),
		...((isEncrypted(now) !== isEncrypted(filled) || opensSecret) && { encrypted: isEncrypted(now) })
	};
}
