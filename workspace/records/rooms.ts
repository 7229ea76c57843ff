/** The rooms of the workspace and everybody's own view of them, the subscriptions. */
import type { Streams } from '../server/streams';
import { randomId } from './ids';
import type { Author, Message } from './messages';
import type { People, Person } from './people';
import type { OldRoomKey } from './roomKeys';

export type RoomType = 'c' | 'p' | 'd' | 'l';

/** A customer, as those see them who answer. */
export interface Visitor {
	_id: string;
	username: string;
	name: string;
	/** Marks the customer's own messages. */
	token: string;
	status: string;
}

export interface Room {
	_id: string;
	t: RoomType;
	name?: string;
	fname?: string;
	topic?: string;
	description?: string;
	announcement?: string;
	/** Read-only: only some may write. */
	ro: boolean;
	reactWhenReadOnly?: boolean;
	broadcast?: boolean;
	archived?: boolean;
	encrypted?: boolean;
	/** Of the key with which the members encrypt now. */
	e2eKeyId?: string;
	/** Members who lack that key. */
	usersWaitingForE2EKeys?: { userId: string; ts: Date }[];
	/** The types of system messages that the room hides. */
	sysMes?: string[];
	joinCodeRequired?: boolean;
	muted?: string[];
	/** Who may write although the room is read-only. */
	unmuted?: string[];
	/** The room in which this discussion began. */
	prid?: string;
	avatarETag?: string;
	teamId?: string;
	teamMain?: boolean;
	/** New members of the team join this room by themselves. */
	teamDefault?: boolean;
	/** Of a customer's chat: who asks, who answers, and what is known of it. */
	v?: Visitor;
	servedBy?: Author;
	departmentId?: string;
	tags?: string[];
	livechatData?: Record<string, string>;
	source?: { type: string };
	onHold?: boolean;
	closedAt?: Date;
	/** Before 5.0.0: until when the room's conference counts as going on. */
	jitsiTimeout?: Date;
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
	prid?: string;
	teamId?: string;
	teamMain?: boolean;
	open: boolean;
	alert: boolean;
	unread: number;
	userMentions: number;
	groupMentions: number;
	/** The threads with unread replies, and those among them that mention the person or everybody. */
	tunread: string[];
	tunreadUser: string[];
	tunreadGroup: string[];
	f: boolean;
	roles: string[];
	ignored?: string[];
	/** In a direct message: the other has blocked this person, or this person the other. */
	blocked?: boolean;
	blocker?: boolean;
	archived?: boolean;
	/** An invitation that waits for its answer. */
	status?: 'INVITED';
	inviter?: Author;
	disableNotifications?: boolean;
	/** What the person hears of at once: "all", "mentions" or "nothing". Without it, or by "default", the account says so. */
	desktopNotifications?: string;
	muteGroupMentions?: boolean;
	hideUnreadStatus?: boolean;
	hideMentionStatus?: boolean;
	/** The customer is to write next. */
	onHold?: boolean;
	/** The room's key, encrypted for this person; the one that another member offers; those before it. */
	E2EKey?: string;
	E2ESuggestedKey?: string;
	oldRoomKeys?: OldRoomKey[];
	/** They come with the offered key. */
	suggestedOldRoomKeys?: OldRoomKey[];
	/** The person reads the room's messages in this language. */
	autoTranslate?: boolean;
	autoTranslateLanguage?: string;
	ts: Date;
	/** Up to when the person has seen the room. */
	ls: Date;
	lr?: Date;
	_updatedAt: Date;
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
	/** Kept apart from the rooms, which are sent to their members. */
	readonly joinCodes = new Map<string, string>();
	readonly avatars = new Map<string, { type: string; content: Uint8Array }>();

	constructor(
		private readonly people: People,
		private readonly streams: Streams
	) {}

	/** The first member owns the room; a direct message belongs to both. */
	add(members: readonly Person[], given: Partial<Room> & Pick<Room, 't'>): Room {
		const now = given.ts ?? new Date();
		const room: Room = {
			_id: randomId(),
			fname: given.name,
			ro: false,
			usersCount: 0,
			msgs: 0,
			ts: now,
			...given,
			_updatedAt: now
		};
		const [owner] = members;
		if (room.t === 'd') {
			room.uids = members.map(({ _id }) => _id);
			room.usernames = members.map(({ username = '' }) => username);
		} else if (owner) room.u = authorOf(owner);
		this.byId.set(room._id, room);
		// A person sees somebody's direct message to them when something has been written.
		const isShownToAll = room.t !== 'd' || members.length > 2;
		for (const person of new Set(members)) {
			const isOwner = person === owner;
			this.subscribe(room, person, isOwner && room.t !== 'd' ? ['owner'] : [], { open: isOwner || isShownToAll });
		}
		// All at once: a room may begin with thousands of people.
		this.update(room, { usersCount: this.membersOf(room).length });
		return room;
	}

	remove(room: Room): void {
		for (const person of this.membersOf(room)) this.leave(room, person);
		this.byId.delete(room._id);
		this.joinCodes.delete(room._id);
		this.avatars.delete(room._id);
	}

	find(id: string): Room | undefined {
		return this.byId.get(id);
	}

	/** Direct messages have no name. */
	named(name: string): Room | undefined {
		return this.all().find(room => room.t !== 'd' && room.name === name);
	}

	/** The one conversation of exactly these people. */
	direct(ids: readonly string[]): Room | undefined {
		const wanted = new Set(ids);
		return this.all().find(({ uids }) => uids?.length === wanted.size && uids.every(id => wanted.has(id)));
	}

	mainRoomOf(teamId: string): Room | undefined {
		return this.all().find(room => room.teamMain && room.teamId === teamId);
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

	/** Does nothing for a member. */
	join(room: Room, person: Person, roles: string[] = [], more: Partial<Subscription> = {}): Subscription {
		const known = this.subscription(person, room._id);
		if (known) return known;
		const subscription = this.subscribe(room, person, roles, more);
		this.update(room, { usersCount: room.usersCount + 1 });
		return subscription;
	}

	private subscribe(room: Room, person: Person, roles: string[], more: Partial<Subscription>): Subscription {
		const now = new Date();
		const subscription: Subscription = {
			_id: randomId(),
			rid: room._id,
			t: room.t,
			u: authorOf(person),
			...this.titleFor(room, person),
			prid: room.prid,
			teamId: room.teamId,
			teamMain: room.teamMain,
			open: true,
			alert: false,
			unread: 0,
			userMentions: 0,
			groupMentions: 0,
			tunread: [],
			tunreadUser: [],
			tunreadGroup: [],
			f: false,
			roles,
			ts: now,
			ls: now,
			_updatedAt: now,
			...more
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
		this.update(room, { usersCount: room.usersCount - 1 });
	}

	/** Changes a room and tells its members. */
	update(room: Room, changes: Partial<Room>): void {
		Object.assign(room, changes, { _updatedAt: new Date() });
		const repeated = Object.fromEntries(Object.entries(changes).filter(([field]) => REPEATED.has(field)));
		for (const person of this.membersOf(room)) {
			const subscription = this.subscription(person, room._id);
			// An invitation shows the room's name, not what is said there.
			if (subscription?.status !== 'INVITED') {
				this.streams.publishToPerson(person._id, 'rooms-changed', 'updated', room);
			}
			if (subscription && Object.keys(repeated).length) this.updateSubscription(subscription, repeated);
		}
	}

	updateSubscription(subscription: Subscription, changes: Partial<Subscription>): void {
		Object.assign(subscription, changes, { _updatedAt: new Date() });
		this.streams.publishToPerson(subscription.u._id, 'subscriptions-changed', 'updated', subscription);
	}

	membersOf(room: Room): Person[] {
		// Most of a large workspace's people are in few rooms or in none.
		return [...this.subscriptions]
			.filter(([, own]) => own.has(room._id))
			.flatMap(([id]) => this.people.byIdOrNone(id) ?? []);
	}

	/** A direct message bears the names of the others. */
	private titleFor({ t, uids = [], name, fname }: Room, person: Person): { name?: string; fname?: string } {
		if (t !== 'd') return { name, fname };
		const others = uids.filter(id => id !== person._id).flatMap(id => this.people.byIdOrNone(id) ?? []);
		const shown = others.length ? others : [person];
		return { name: shown.map(({ username }) => username).join(', '), fname: shown.map(other => other.name).join(', ') };
	}
}

/** What a subscription repeats of its room. */
const REPEATED = new Set(['name', 'fname', 't', 'archived', 'teamId', 'teamMain']);

export const authorOf = ({ _id, username, name }: Person): Author => ({ _id, username, name });
