/** Roles and what they may do. */
import type { Family } from '../server/family';
import { signedIn } from '../server/family';
import { optionalDate } from '../server/given';

/**
 * The REST call for public roles and the method getUserRoles give the same list, one wrapped in
 * "users" and one bare.
 */
export const roles: Family = {
	rest: {
		'GET roles.list': signedIn(({ records }) => ({ roles: records.roles.all() })),
		'GET roles.getUsersInPublicRoles': signedIn(({ records }) => ({
			users: records.roles.shown(records.people.all())
		})),
		'GET permissions.listAll': signedIn(({ records, given }) => {
			// Without a date the client gets everything since 1970, that is the full lists. With
			// one, entries stamped at exactly that moment are left out, as the comparison is
			// strict.
			const since = optionalDate(given, 'updatedSince') ?? new Date(0);
			return {
				update: records.permissions.all().filter(permission => permission._updatedAt > since),
				remove: records.permissions.removed.filter(permission => permission._deletedAt > since)
			};
		}),
		/** The call of workspaces before 0.73.0. */
		'GET permissions.list': signedIn(({ records }) => ({ permissions: records.permissions.all() }))
	},
	methods: {
		getUserRoles: signedIn(({ records }) => records.roles.shown(records.people.all()))
	},
	streams: {
		'stream-roles': { allows: (_key, person) => person !== null }
	}
};
