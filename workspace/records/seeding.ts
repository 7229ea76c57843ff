/** Fills a fresh workspace with rooms in which people have already talked. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import mime from 'mime';
import { messageWith, type StoredFile } from './files';
import { randomId } from './ids';
import type { Link, Message } from './messages';
import type { Person } from './people';
import { sizeOfPicture } from './pictures';
import { post } from './posting';
import { markRead } from './readState';
import type { Records } from './records';
import { authorOf, type Room, type RoomType } from './rooms';

/** Stands for the workspace's own address in a text: nobody knows it before the workspace listens. */
export const HERE = '{here}';

export interface MessageSeed
	extends Partial<Pick<Message, '_id' | 't' | 'drid' | 'alias' | 'pinned' | 'tshow' | 'attachments' | 'blocks'>> {
	from: string;
	text: string;
	minutesAgo?: number;
	replies?: readonly MessageSeed[];
	/** User names by emoji code. */
	reactions?: Readonly<Record<string, readonly string[]>>;
	starredBy?: readonly string[];
	links?: readonly Link[];
	/** Of `workspace/media`. */
	file?: string;
	/** What the file shows, or what is written to it. */
	description?: string;
	edited?: boolean;
}

export interface RoomSeed extends Partial<Omit<Room, 't' | 'u' | 'lastMessage'>> {
	/** A direct message has no name of its own. */
	name?: string;
	type?: RoomType;
	/** User names; the first one owns the room. */
	members: readonly string[];
	messages?: readonly MessageSeed[];
	/** By user name, how many of the newest messages this person hasn't read. */
	unread?: Readonly<Record<string, number>>;
	favouriteOf?: readonly string[];
	/** By user name, the language in which this person reads what is written from now on. */
	translatedFor?: Readonly<Record<string, string>>;
	joinCode?: string;
}

/** All rooms are there before anybody talks, because texts name other rooms. */
export function seedRooms(records: Records, seeds: readonly RoomSeed[]): void {
	const rooms = seeds.map(seed => addRoom(records, seed));
	seeds.forEach((seed, index) => {
		const room = rooms[index];
		if (room) letPeopleTalk(records, room, seed);
	});
}

function addRoom(records: Records, seed: RoomSeed): Room {
	const {
		type = 'c',
		members,
		messages = [],
		unread: _,
		favouriteOf: __,
		translatedFor: ___,
		joinCode,
		...given
	} = seed;
	const { rooms } = records;
	const people = members.map(username => named(records, username));
	const oldest = Math.max(0, ...messages.map(({ minutesAgo = 0 }) => minutesAgo));
	const room = rooms.add(people, { ts: minutesBack(oldest + 1), ...given, t: type });
	if (joinCode) {
		rooms.joinCodes.set(room._id, joinCode);
		rooms.update(room, { joinCodeRequired: true });
	}
	return room;
}

function letPeopleTalk(records: Records, room: Room, seed: RoomSeed): void {
	const { members, messages = [], unread = {}, favouriteOf = [], translatedFor = {} } = seed;
	const { rooms } = records;
	const people = members.map(username => named(records, username));

	let unreadLeft = messages.length;
	for (const message of inOrder(messages)) {
		if (!message.tmid) {
			const readers = people.filter(({ username = '' }) => unread[username] === unreadLeft);
			// People see a message only after it was written.
			const at = new Date(Number(room.lm ?? 0) + 1);
			for (const person of readers) markRead(records, room, person, { withThreads: true, at });
			unreadLeft--;
		}
		seedMessage(records, room, message);
	}
	for (const person of people) {
		const username = person.username ?? '';
		if (!unread[username]) markRead(records, room, person, { withThreads: true });
		const subscription = rooms.subscription(person, room._id);
		if (subscription && favouriteOf.includes(username)) rooms.updateSubscription(subscription, { f: true });
		const autoTranslateLanguage = translatedFor[username];
		if (subscription && autoTranslateLanguage) {
			rooms.updateSubscription(subscription, { autoTranslate: true, autoTranslateLanguage });
		}
	}
}

export function named({ people }: Records, username: string): Person {
	const person = people.named(username);
	if (!person) throw new Error(`There is no "${username}"`);
	return person;
}

function seedMessage(records: Records, room: Room, seed: MessageSeed): void {
	const {
		from,
		text,
		minutesAgo = 0,
		replies,
		reactions = {},
		starredBy,
		links,
		edited,
		file,
		description,
		...given
	} = seed;
	const person = named(records, from);
	const ts = records.messages.timeForNext(room._id, minutesBack(minutesAgo));
	const site = String(records.settings.value('Site_Url'));
	const message = post(records, room, person, {
		...withAddress(given, site),
		...(links && { urls: [...links] }),
		...(file && messageWith(storeSample(records, room, person, file, ts), description)),
		msg: withAddress(text, site),
		ts,
		_updatedAt: ts
	});
	if (edited) message.editedBy = { _id: person._id, username: person.username };
	if (starredBy) {
		const ids = starredBy.map(username => named(records, username)._id);
		records.messages.stars.set(message._id, new Set(ids));
	}
	if (Object.keys(reactions).length) {
		message.reactions = Object.fromEntries(
			Object.entries(reactions).map(([emoji, usernames]) => [
				emoji,
				{ usernames: [...usernames], names: usernames.map(username => named(records, username).name) }
			])
		);
	}
}

const withAddress = <Value>(value: Value, site: string): Value =>
	JSON.parse(JSON.stringify(value).replaceAll(HERE, site)) as Value;

const samples = new Map<string, Buffer>();

/** The same bytes for all workspaces of a process, so that they share what was found out about them. */
function readSample(name: string): Buffer {
	const data = samples.get(name) ?? readFileSync(join(__dirname, '..', 'media', name));
	samples.set(name, data);
	return data;
}

function storeSample(records: Records, { _id }: Room, person: Person, name: string, uploadedAt: Date): StoredFile {
	return records.files.add({ ...describeSample(name), rid: _id, u: authorOf(person), uploadedAt });
}

/** A file of `workspace/media`. */
export function describeSample(name: string): Pick<StoredFile, 'name' | 'type' | 'data' | 'width' | 'height'> {
	const data = readSample(name);
	const type = mime.getType(name) ?? 'application/octet-stream';
	const size = type.startsWith('image/') && sizeOfPicture(data);
	return { name, type, data, ...size };
}

/** The replies of a thread come between the room's messages. */
function inOrder(messages: readonly MessageSeed[]): (MessageSeed & { tmid?: string })[] {
	const all = messages.flatMap(message => {
		const { _id = randomId(), replies = [] } = message;
		return [{ ...message, _id }, ...replies.map(reply => ({ ...reply, tmid: _id }))];
	});
	return all.sort((one, other) => (other.minutesAgo ?? 0) - (one.minutesAgo ?? 0));
}

const minutesBack = (minutes: number) => new Date(Date.now() - minutes * 60_000);
