/** Who is online. It follows from what people chose and from their connections, and each change is published. */
// Not the page's timers: tests run this server inside a page, and may hold its clock.
import { clearTimeout, setTimeout } from 'node:timers';
import type { Connection } from '../server/connection';
import type { Streams } from '../server/streams';
import { type People, type Person, STATUSES, type Status } from './people';

/** A timer set for longer would fire at once. */
const LONGEST_TIMER = 2 ** 31 - 1;

/**
 * Works out a status whenever it is asked for and stores only what was last published, so whoever
 * changes a person or their connections has to call refresh for others to learn of it.
 */
export class Presence {
	private readonly published = new Map<string, string>();
	private readonly expiries = new Map<string, NodeJS.Timeout>();

	constructor(
		private readonly people: People,
		private readonly streams: Streams
	) {}

	of(person: Person): Status {
		const connections = this.streams.connectionsOf(person._id);
		// Has to come first: every() is true of an empty list, so somebody without connections
		// would otherwise count as away.
		if (!connections.length) return 'offline';
		if (person.chosenStatus !== 'online') return person.chosenStatus;
		// A single connection in use keeps the person online. Only the choice 'online' gives way
		// to 'away'; any other choice stands while somebody is connected.
		return connections.every(connection => connection.away) ? 'away' : 'online';
	}

	choose(person: Person, status: Status, text: string, expiresAt?: Date): void {
		this.people.update(person, { chosenStatus: status, statusText: text, statusExpiresAt: expiresAt });
		// Otherwise the timer of an earlier choice would still fire and undo this one.
		clearTimeout(this.expiries.get(person._id));
		if (expiresAt) this.awaitExpiry(person, expiresAt);
		this.refresh(person);
	}

	/** Call it after anything that may have changed how others see this person. */
	refresh(person: Person): void {
		const status = this.of(person);
		const state = JSON.stringify([status, person.statusText, person.statusExpiresAt]);
		// Repeated calls without a visible change send nothing. The first call for a person finds
		// no entry and always publishes.
		if (this.published.get(person._id) === state) return;
		this.published.set(person._id, state);

		// The status travels as its index in STATUSES, so the order of that list matters to
		// clients. The undefined holds a place, as in tell().
		const seen = [STATUSES.indexOf(status), person.statusText, undefined, person.statusExpiresAt];
		this.streams.publish('stream-notify-logged', 'user-status', [person._id, person.username, ...seen]);
		for (const connection of this.streams.connections) {
			if (connection.followed.has(person._id)) this.tell(connection, person);
		}
		for (const connection of this.streams.connectionsOf(person._id)) {
			connection.send({
				msg: 'changed',
				collection: 'users',
				id: person._id,
				fields: { status, statusText: person.statusText }
			});
		}
	}

	follow(connection: Connection, ids: readonly string[]): void {
		for (const id of ids) {
			// Remembered even if nobody has this id yet, so that a later refresh reaches the
			// connection.
			connection.followed.add(id);
			const person = this.people.byIdOrNone(id);
			if (person) this.tell(connection, person);
		}
	}

	stop(): void {
		for (const timer of this.expiries.values()) clearTimeout(timer);
	}

	/**
	 * Waits in stages if need be. For 30 days, 2,592,000,000 ms, the first timer runs
	 * 2,147,483,647 ms; it then calls this method again, which sets one for the remaining
	 * 444,516,353 ms or so.
	 */
	private awaitExpiry(person: Person, expiresAt: Date): void {
		const left = expiresAt.getTime() - Date.now();
		const timer = setTimeout(
			() => (left > LONGEST_TIMER ? this.awaitExpiry(person, expiresAt) : this.choose(person, 'online', '')),
			Math.min(left, LONGEST_TIMER)
		);
		// A pending expiry alone does not keep the process running.
		timer.unref();
		// Replaces the timer of the stage before, so that choose() and stop() cancel the one that
		// is still pending.
		this.expiries.set(person._id, timer);
	}

	private tell(connection: Connection, person: Person): void {
		const status = STATUSES.indexOf(this.of(person));
		connection.sendEvent('stream-user-presence', {
			uid: person._id,
			args: [[person.username, status, person.statusText, undefined, person.statusExpiresAt]]
		});
	}
}
