/** The rooms of the workspace and everybody's own view of them, the subscriptions. */
import type { Streams } from '../server/streams';
import { randomId } from './ids';
import type { People, Person } from './people';

export type RoomType = 'c' | 'p' | 'd' | 'l';

export interface Author {
	_id: string;
	username?: string;
	name: string;
}

export interface Message {
	_id: string;
	rid: string;
	msg: string;
	ts: Date;
	u: Author;
	_updatedAt: Date;
}

export interface Room {
	_id: string;
	t: RoomType;
	name?: string;
	fname?: string;
	topic?: string;
	description?: string;
	announcement?: string;
	ro: boolean;
	u?: Author;
	uids?: string[];
	usernames?: string[];
	usersCount: number;
	msgs: number;
	ts: Date;
	lm?: Date;
	lastMessage?: Message;
	_updatedAt: Date;
}

export interface Subscription {
	_id: string;
	rid: string;
	t: RoomType;
	u: Author;
	name?: string;
	fname?: string;
	open: boolean;
	alert: boolean;
	unread: number;
	userMentions: number;
	groupMentions: number;
	f: boolean;
	roles: string[];
	ts: Date;
	ls: Date;
	lr?: Date;
	_updatedAt: Date;
}

export interface RoomSeed {
	_id?: string;
	/** A direct message has no name of its own. */
	name?: string;
	type?: RoomType;
	topic?: string;
	/** User names; the first one owns the room. */
	members: readonly string[];
	messages?: readonly { from: string; text: string; minutesAgo?: number }[];
}

interface Removed {
	_id: string;
	personId: string;
	_deletedAt: Date;
}

export class Rooms {
	private readonly byId = new Map<string, Room>();
	/** By person, then by room. */
	private readonly subscriptions = new Map<string, Map<string, Subscription>>();
	private readonly removed: Removed[] = [];

	constructor(
		seeds: readonly RoomSeed[],
		private readonly people: People,
		private readonly streams: Streams
	) {
		for (const seed of seeds) this.add(seed);
	}

	add({ type = 'c', members, messages = [], ...seed }: RoomSeed): Room {
		const persons = members.map(username => this.member(username));
		const now = new Date();
		const room: Room = {
			_id: randomId(),
			...seed,
			t: type,
			ro: false,
			usersCount: persons.length,
			msgs: 0,
			ts: now,
			_updatedAt: now
		};
		if (type === 'd') {
			room.uids = persons.map(person => person._id);
			room.usernames = persons.map(person => person.username ?? '');
		} else {
			room.fname = seed.name;
			if (persons[0]) room.u = authorOf(persons[0]);
		}
		this.byId.set(room._id, room);
		for (const person of persons) this.join(room, person, person === persons[0] && type !== 'd' ? ['owner'] : []);
		for (const { from, text, minutesAgo = 0 } of messages) {
			const ts = new Date(now.getTime() - minutesAgo * 60_000);
			this.post(room, {
				_id: randomId(),
				rid: room._id,
				msg: text,
				ts,
				u: authorOf(this.member(from)),
				_updatedAt: ts
			});
		}
		return room;
	}

	find(id: string): Room | undefined {
		return this.byId.get(id);
	}

	all(): Room[] {
		return [...this.byId.values()];
	}

	/** The rooms that the person belongs to. */
	of(person: Person): Room[] {
		return this.subscriptionsOf(person).flatMap(({ rid }) => this.byId.get(rid) ?? []);
	}

	subscriptionsOf(person: Person): Subscription[] {
		return [...(this.subscriptions.get(person._id)?.values() ?? [])];
	}

	subscription(person: Person, rid: string): Subscription | undefined {
		return this.subscriptions.get(person._id)?.get(rid);
	}

	removedSince(person: Person, since: Date): { _id: string; _deletedAt: Date }[] {
		return this.removed
			.filter(one => one.personId === person._id && one._deletedAt > since)
			.map(({ _id, _deletedAt }) => ({ _id, _deletedAt }));
	}

	join(room: Room, person: Person, roles: string[] = []): Subscription {
		const now = new Date();
		const other = room.t === 'd' ? this.otherOf(room, person) : undefined;
		const subscription: Subscription = {
			_id: randomId(),
			rid: room._id,
			t: room.t,
			u: authorOf(person),
			name: other ? other.username : room.name,
			fname: other ? other.name : room.fname,
			open: true,
			alert: false,
			unread: 0,
			userMentions: 0,
			groupMentions: 0,
			f: false,
			roles,
			ts: now,
			ls: now,
			_updatedAt: now
		};
		const own = this.subscriptions.get(person._id) ?? new Map<string, Subscription>();
		this.subscriptions.set(person._id, own.set(room._id, subscription));
		this.streams.publishToPerson(person._id, 'subscriptions-changed', 'inserted', subscription);
		return subscription;
	}

	leave(room: Room, person: Person): void {
		const subscription = this.subscription(person, room._id);
		if (!subscription) return;
		this.subscriptions.get(person._id)?.delete(room._id);
		this.removed.push({ _id: subscription._id, personId: person._id, _deletedAt: new Date() });
		this.streams.publishToPerson(person._id, 'subscriptions-changed', 'removed', {
			_id: subscription._id,
			rid: room._id,
			u: subscription.u
		});
	}

	/** Changes a room and tells its members. */
	update(room: Room, changes: Partial<Room>): void {
		Object.assign(room, changes, { _updatedAt: new Date() });
		for (const person of this.membersOf(room)) {
			this.streams.publishToPerson(person._id, 'rooms-changed', 'updated', room);
		}
	}

	updateSubscription(subscription: Subscription, changes: Partial<Subscription>): void {
		Object.assign(subscription, changes, { _updatedAt: new Date() });
		this.streams.publishToPerson(subscription.u._id, 'subscriptions-changed', 'updated', subscription);
	}

	membersOf(room: Room): Person[] {
		return this.people.all().filter(person => this.subscription(person, room._id));
	}

	/** Makes a message the newest of its room. */
	post(room: Room, message: Message): void {
		this.update(room, { lastMessage: message, lm: message.ts, msgs: room.msgs + 1 });
	}

	private otherOf(room: Room, person: Person): Person | undefined {
		const other = room.uids?.find(id => id !== person._id) ?? person._id;
		return this.people.byIdOrNone(other);
	}

	private member(username: string): Person {
		const person = this.people.named(username);
		if (!person) throw new Error(`There is no "${username}" to be a member of a room`);
		return person;
	}
}

export const authorOf = ({ _id, username, name }: Person): Author => ({ _id, username, name });
