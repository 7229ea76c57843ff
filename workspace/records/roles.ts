/** The roles that people have in the workspace or in single rooms. */
import type { Streams } from '../server/streams';
import type { Person } from './people';

export interface Role {
	_id: string;
	name: string;
	description: string;
	/** Whether the role holds everywhere or in one room. */
	scope: 'Users' | 'Subscriptions';
	protected: boolean;
}

/**
 * Holds one copy of the role list in memory, keyed by `_id`, and publishes each change or removal
 * on `stream-roles`.
 */
export class Roles {
	/**
	 * Filled when an instance is constructed, by which time the module has loaded and `ROLES`
	 * further down is set. The map is the instance's own, but the role objects are shared with
	 * `ROLES`.
	 */
	private readonly byId = new Map<string, Role>(ROLES.map(role => [role._id, role]));

	constructor(private readonly streams: Streams) {}

	all(): Role[] {
		return [...this.byId.values()];
	}

	/**
	 * Creates an unknown role with workspace-wide scope; for a known one only the description
	 * changes, and `name` goes unused.
	 */
	change(_id: string, description: string, name = _id): void {
		const role = this.byId.get(_id) ?? { _id, name, description, scope: 'Users', protected: false };
		// A new object replaces the old one, because writing into it would alter `ROLES` for every
		// other instance.
		this.byId.set(_id, { ...role, description });
		this.streams.publish('stream-roles', 'roles', { type: 'changed', _id, name: role.name, description });
	}

	remove(_id: string): void {
		// An unknown id publishes nothing.
		if (this.byId.delete(_id)) this.streams.publish('stream-roles', 'roles', { type: 'removed', _id });
	}

	/** Everybody who holds more than the usual role; the client shows these beside their names. */
	shown(people: readonly Person[]): { _id: string; username?: string; roles: string[] }[] {
		// Roles `['user']` or `[]` leave a person out; `['user', 'admin']` comes back whole,
		// `user` included.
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
