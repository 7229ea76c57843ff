/** What has been written in the rooms, and what has been deleted again. */

export interface Author {
	_id: string;
	username?: string;
	name: string;
}

export interface Mention {
	/** A person's or a team's id, or "all" or "here". */
	_id: string;
	username: string;
	name?: string;
	type: 'user' | 'team' | 'group';
}

export interface Link {
	url: string;
	/** What the linked page says about itself: "ogTitle", "ogDescription", "ogImage". */
	meta?: Record<string, string>;
}

export interface Attachment {
	title?: string;
	text?: string;
	message_link?: string;
	author_name?: string;
	author_icon?: string;
	ts?: Date;
	attachments?: Attachment[];
	[field: string]: unknown;
}

export interface Message {
	_id: string;
	rid: string;
	msg: string;
	/** Set on messages that the workspace writes itself: somebody joined, a topic changed. */
	t?: string;
	ts: Date;
	u: Author;
	/** The name that an integration writes under. */
	alias?: string;
	/** On what a customer writes. */
	token?: string;
	/** What somebody adds to a system message about a customer's chat. */
	comment?: string;
	mentions: Mention[];
	channels: { _id: string; name: string }[];
	urls: Link[];
	attachments?: Attachment[];
	/** What an app has laid out, in place of the text. */
	blocks?: readonly object[];
	/** The file that the message brings, for the list of the room's files. */
	file?: { _id: string; name: string; type: string };
	files?: { _id: string; name: string; type: string; size: number }[];
	/** What only the room's members can read. */
	content?: Record<string, unknown>;
	/** How far the members' clients are to believe the message decrypted. */
	e2e?: string;
	/** The names in an encrypted text, which its author gives away so that the people hear of it. */
	e2eMentions?: { e2eUserMentions?: string[]; e2eChannelMentions?: string[] };
	/** Who reacted, by emoji code (":smile:"). */
	reactions?: Record<string, { usernames: string[]; names: string[] }>;
	/** By language. */
	translations?: Record<string, string>;
	pinned?: boolean;
	pinnedAt?: Date;
	pinnedBy?: Author;
	editedAt?: Date;
	editedBy?: { _id: string; username?: string };
	groupable?: boolean;
	/** The role that a system message is about. */
	role?: string;
	/** A reply names the first message of its thread; with `tshow` it stands in the room as well. */
	tmid?: string;
	tshow?: boolean;
	/** On the first message of a thread: the number of replies, the time of the last, who follows. */
	tcount?: number;
	tlm?: Date | null;
	replies?: string[];
	/** On the message that opened a discussion: its room, its number of messages, the time of the last. */
	drid?: string;
	dcount?: number;
	dlm?: Date;
	_updatedAt: Date;
}

export interface DeletedMessage {
	_id: string;
	_deletedAt: Date;
}

export class Messages {
	private readonly byId = new Map<string, Message>();
	private readonly byRoom = new Map<string, Message[]>();
	private readonly deleted = new Map<string, DeletedMessage[]>();
	/** Who has starred a message, by its id. Kept apart, because people see only their own stars. */
	readonly stars = new Map<string, Set<string>>();

	find(id: string): Message | undefined {
		return this.byId.get(id);
	}

	/** Oldest first. */
	of(rid: string): readonly Message[] {
		return this.byRoom.get(rid) ?? [];
	}

	deletedIn(rid: string): readonly DeletedMessage[] {
		return this.deleted.get(rid) ?? [];
	}

	repliesTo({ _id, rid }: Message): Message[] {
		return this.of(rid).filter(message => message.tmid === _id);
	}

	/** Messages sort by their time, so each gets one of its own. Only those whose time is given may share it. */
	timeForNext(rid: string, wanted = new Date()): Date {
		return new Date(Math.max(wanted.getTime(), this.timeOfNewest(rid) + 1));
	}

	timeOfNewest(rid: string): number {
		return this.of(rid).at(-1)?.ts.getTime() ?? 0;
	}

	add(message: Message): void {
		this.byId.set(message._id, message);
		const room = this.byRoom.get(message.rid);
		if (room) room.push(message);
		else this.byRoom.set(message.rid, [message]);
	}

	remove(message: Message): void {
		const { _id, rid } = message;
		this.byId.delete(_id);
		this.byRoom.set(
			rid,
			this.of(rid).filter(one => one !== message)
		);
		this.deleted.set(rid, [...this.deletedIn(rid), { _id, _deletedAt: new Date() }]);
	}

	removeRoom(rid: string): void {
		for (const { _id } of this.of(rid)) this.byId.delete(_id);
		this.byRoom.delete(rid);
		this.deleted.delete(rid);
	}
}

/** The type of an encrypted message. */
export const ENCRYPTED = 'e2e';

/** By a person, not by the workspace itself. */
export const isWritten = ({ t }: Pick<Message, 't'>) => !t || t === ENCRYPTED;

/** The type of the message with which somebody begins a conference. */
export const CONFERENCE = 'videoconf';

/** Shows in the lists of rooms, and is unread at first. */
export const isNews = (message: Pick<Message, 't'>) => isWritten(message) || message.t === CONFERENCE;

/** A reply stands in its thread alone unless its author also sent it to the room. */
export const standsInRoom = ({ tmid, tshow }: Message) => !tmid || tshow === true;
