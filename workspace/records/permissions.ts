/** What each role may do. */
import type { Streams } from '../server/streams';

export interface Permission {
	_id: string;
	roles: string[];
	_updatedAt: Date;
}

/**
 * Keeps one entry per permission id, filled from the built-in grants and then from the workspace's
 * overrides, and answers each check from that map. A role has no entry of its own here: it is only
 * a name in a permission's list.
 */
export class Permissions {
	private readonly byId = new Map<string, Permission>();
	/**
	 * Keeps the time of each deletion, because the map itself no longer shows that the id was ever
	 * there.
	 */
	readonly removed: { _id: string; _deletedAt: Date }[] = [];

	constructor(
		overrides: Readonly<Record<string, string[]>>,
		private readonly streams: Streams
	) {
		const now = new Date();
		for (const [roles, ids] of GRANTS) {
			// The role names stand in one string, split at the spaces: 'admin owner' gives
			// 'archive-room' the list ['admin', 'owner'].
			for (const _id of ids) this.byId.set(_id, { _id, roles: roles.split(' ').filter(Boolean), _updatedAt: now });
		}
		// Has to come after the grants, since a later set replaces the whole entry: an override of
		// 'pin-message' with ['user'] takes it from admin, owner and moderator. An empty list
		// leaves the permission to nobody.
		for (const [_id, roles] of Object.entries(overrides)) this.byId.set(_id, { _id, roles, _updatedAt: now });
	}

	all(): Permission[] {
		return [...this.byId.values()];
	}

	/** Give the person's roles in the room too where the permission can come from there. */
	holds(roles: readonly string[], id: string): boolean {
		// One shared role is enough: ['user', 'owner'] holds 'archive-room' through 'owner'. An id
		// that is unknown or removed has no entry, so it is refused to everybody, admins included.
		return this.byId.get(id)?.roles.some(role => roles.includes(role)) ?? false;
	}

	/**
	 * Replaces the list as a whole, and creates the entry if there was none. The array is stored
	 * as given, so a caller that alters it later alters the permission.
	 */
	change(_id: string, roles: string[]): void {
		this.byId.set(_id, { _id, roles, _updatedAt: new Date() });
		this.streams.publish('stream-notify-logged', 'permissions-changed', 'updated', { _id, roles });
	}

	remove(_id: string): void {
		// The delete says whether the id was there, so removing an unknown id, or the same one
		// twice, records nothing more.
		if (this.byId.delete(_id)) this.removed.push({ _id, _deletedAt: new Date() });
	}
}

/** Who holds what at the start: the roles, then the ids of the permissions that they share. */
const GRANTS: readonly (readonly [string, readonly string[]])[] = [
	[
		'admin',
		[
			'add-user-to-any-c-room',
			'add-user-to-any-p-room',
			'create-team-group',
			'edit-other-user-info',
			'force-delete-message',
			'logout-other-user',
			'test-push-notifications',
			'view-all-teams',
			'view-all-team-channels',
			'view-privileged-setting',
			'view-room-administration',
			'view-statistics',
			'view-user-administration'
		]
	],
	[
		'admin owner',
		[
			'archive-room',
			'delete-c',
			'delete-p',
			'delete-team',
			'delete-team-channel',
			'delete-team-group',
			'edit-team-channel',
			'edit-team-member',
			'move-room-to-team',
			'set-leader',
			'set-moderator',
			'set-owner',
			'set-react-when-readonly',
			'set-readonly',
			'toggle-room-e2e-encryption',
			'unarchive-room'
		]
	],
	[
		'admin owner moderator',
		[
			'add-team-channel',
			'add-user-to-joined-room',
			'convert-team',
			'create-team-channel',
			'delete-message',
			'edit-message',
			'edit-room',
			'mute-user',
			'pin-message',
			'post-readonly',
			'remove-team-channel',
			'remove-user',
			'view-broadcast-member-list'
		]
	],
	[
		'admin user',
		[
			'auto-translate',
			'create-c',
			'create-d',
			'create-p',
			'create-team',
			'create-invite-links',
			'delete-own-message',
			'view-c-room',
			'view-d-room',
			'view-outside-room',
			'view-p-room'
		]
	],
	['admin user guest', ['mobile-upload-file', 'start-discussion']],
	['admin user owner', ['start-discussion-other-user', 'mention-all', 'mention-here', 'call-management']],
	[
		'admin livechat-agent livechat-manager',
		['edit-omnichannel-contact', 'transfer-livechat-guest', 'view-canned-responses', 'view-l-room']
	],
	['admin livechat-manager', ['edit-livechat-room-customfields']],
	['admin user', ['allow-internal-voice-calls', 'allow-external-voice-calls']]
];
