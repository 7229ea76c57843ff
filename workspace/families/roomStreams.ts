/** What a client follows while it shows a room, and the notice that somebody is typing. */
import { canSee, requireMembership, visibleRoom } from '../records/access';
import type { Person } from '../records/people';
import { MY_MESSAGES } from '../records/posting';
import type { Records } from '../records/records';
import { type Family, signedIn } from '../server/family';
import { text } from '../server/given';
import { notAllowed } from '../server/refusal';

const TYPING = new Set(['typing', 'user-activity']);

export const roomStreams: Family = {
	methods: {
		/** Before 4.0.0 "typing" came with a flag, now "user-activity" with a list. */
		'stream-notify-room': signedIn(({ records, person, parameters: [key, name, ...further] }) => {
			const [rid = '', event = ''] = text({ key }, 'key').split('/');
			requireMembership(records, person, visibleRoom(records, person, rid));
			// Nobody types in another's name.
			if (!TYPING.has(event) || (name !== person.username && name !== person.name)) throw notAllowed();
			records.streams.publish('stream-notify-room', `${rid}/${event}`, name, ...further);
		})
	},
	streams: {
		'stream-room-messages': {
			allows: (key, person, records) => (key === MY_MESSAGES && person !== null) || seesRoom(key, person, records)
		},
		'stream-notify-room': { allows: seesRoom }
	}
};

/** The key is the room's id, alone or before a slash and the event. */
function seesRoom(key: string, person: Person | null, records: Records): boolean {
	const room = records.rooms.find(key.split('/')[0] ?? '');
	return room !== undefined && canSee(records, person, room);
}
