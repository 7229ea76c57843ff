import * as v from 'valibot';
import { person } from '@/database/models/values';
import type { LinkOf } from '@/lib/addresses/deepLinks';
import type { Checked } from '@/lib/schema';

const text = v.optional(v.string());

/** Where a notification leads: the workspace, the room, the message. */
export const notifiedPlace = v.looseObject({
	host: text,
	rid: text,
	/** The letter of the room's type. */
	type: text,
	/** The room's. */
	name: text,
	sender: v.optional(v.partial(person)),
	messageId: text
});

/** As links name the types of rooms. */
const WORDS: Readonly<Record<string, string>> = { c: 'channel', d: 'direct', p: 'group', l: 'channels' };

/** The link that opens the place, or nothing when too little is known of it. */
export function linkToMessage(place: Checked<typeof notifiedPlace>): LinkOf<'room'> | null {
	const { host, rid, type, messageId } = place;
	if (!host || rid === undefined || !type) return null;
	// Somebody who has never written calls: that rings all over the workspace.
	if (!rid) return { kind: 'room', host };
	const word = Object.hasOwn(WORDS, type) ? WORDS[type] : 'room';
	return { kind: 'room', host, rid, messageId, path: `${word}/${nameInLink(place)}` };
}

/** People are found by their user name, and a customer's chat bears the customer's name. */
function nameInLink({ type, name = '', sender }: Checked<typeof notifiedPlace>): string {
	if (type === 'd') return sender?.username || name;
	if (type === 'l') return sender?.name || name;
	return name;
}
