/** The rooms that a person belongs to, and their own stream of changes. */
import { type Family, signedIn } from '../server/family';
import { optionalDate } from '../server/given';

export const rooms: Family = {
	rest: {
		'GET subscriptions.get': signedIn(({ records, person, given }) => {
			const since = optionalDate(given, 'updatedSince');
			return {
				update: records.rooms.subscriptionsOf(person).filter(one => !since || one._updatedAt > since),
				remove: since ? records.rooms.removedSince(person, since) : []
			};
		}),
		'GET rooms.get': signedIn(({ records, person, given }) => {
			const since = optionalDate(given, 'updatedSince');
			return { update: records.rooms.of(person).filter(room => !since || room._updatedAt > since), remove: [] };
		})
	},
	streams: {
		'stream-notify-user': { allows: (key, person) => person !== null && key.startsWith(`${person._id}/`) }
	}
};
