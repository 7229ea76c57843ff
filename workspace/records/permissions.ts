/** The roles of the workspace and what they may do. */
import type { Streams } from '../server/streams';
import type { Person } from './people';

export interface Permission {
	_id: string;
	roles: string[];
	_updatedAt: Date;
}

export interface Role {
	_id: string;
	name: string;
	description: string;
	/** Whether the role holds everywhere or in one room. */
	scope: 'Users' | 'Subscriptions';
	protected: boolean;
}

export class Permissions {
	private readonly byId = new Map<string, Permission>();
	readonly removed: { _id: string; _deletedAt: Date }[] = [];

	constructor(
		overrides: Readonly<Record<string, string[]>>,
		private readonly streams: Streams
	) {
		const now = new Date();
		for (const [roles, ids] of GRANTS) {
			for (const _id of ids) this.byId.set(_id, { _id, roles: roles.split(' ').filter(Boolean), _updatedAt: now });
		}
		for (const [_id, roles] of Object.entries(overrides)) this.byId.set(_id, { _id, roles, _updatedAt: now });
	}

	all(): Permission[] {
		return [...this.byId.values()];
	}

	/** Give the person's roles in the room too where the permission can come from there. */
	holds(roles: readonly string[], id: string): boolean {
		return this.byId.get(id)?.roles.some(role => roles.includes(role)) ?? false;
	}

	change(_id: string, roles: string[]): void {
		this.byId.set(_id, { _id, roles, _updatedAt: new Date() });
		this.streams.publish('stream-notify-logged', 'permissions-changed', 'updated', { _id, roles });
	}

	remove(_id: string): void {
		if (this.byId.delete(_id)) this.removed.push({ _id, _deletedAt: new Date() });
	}
}

export class Roles {
	private readonly byId = new Map<string, Role>(ROLES.map(role => [role._id, role]));

	constructor(private readonly streams: Streams) {}

	all(): Role[] {
		return [...this.byId.values()];
	}

	change(_id: string, description: string, name = _id): void {
		const role = this.byId.get(_id) ?? { _id, name, description, scope: 'Users', protected: false };
		this.byId.set(_id, { ...role, description });
		this.streams.publish('stream-roles', 'roles', { type: 'changed', _id, name: role.name, description });
	}

	remove(_id: string): void {
		if (this.byId.delete(_id)) this.streams.publish('stream-roles', 'roles', { type: 'removed', _id });
	}

	/** Everybody who holds more than the usual role; the client shows these beside their names. */
	shown(people: readonly Person[]): { _id: string; username?: string; roles: string[] }[] {
		return people
			.filter(person => person.roles.some(role => role !== 'user'))
			.map(({ _id, username, roles }) => ({ _id, username, roles }));
	}
}

const ROLES: readonly Role[] = [
	{ _id: 'admin', name: 'admin', description: 'Admin', scope: 'Users', protected: true },
	{ _id: 'user', name: 'user', description: '', scope: 'Users', protected: true },
	{ _id: 'guest', name: 'guest', description: '', scope: 'Users', protected: true },
	{ _id: 'bot', name: 'bot', description: '', scope: 'Users', protected: true },
	{ _id: 'livechat-agent', name: 'livechat-agent', description: 'Agent', scope: 'Users', protected: true },
	{ _id: 'livechat-manager', name: 'livechat-manager', description: 'Manager', scope: 'Users', protected: true },
	{ _id: 'owner', name: 'owner', description: 'Owner', scope: 'Subscriptions', protected: true },
	{ _id: 'moderator', name: 'moderator', description: 'Moderator', scope: 'Subscriptions', protected: true },
	{ _id: 'leader', name: 'leader', description: 'Leader', scope: 'Subscriptions', protected: true }
];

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
		[
			'edit-livechat-room-customfields',
			'edit-omnichannel-contact',
			'transfer-livechat-guest',
			'view-canned-responses',
			'view-l-room'
		]
	],
	// Nobody: this workspace carries no voice calls.
	['', ['allow-internal-voice-calls', 'allow-external-voice-calls']]
];
