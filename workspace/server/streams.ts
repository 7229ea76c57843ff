/** Carries events to every connection that listens to them. All families publish through here. */
import type { Person } from '../records/people';
import type { Records } from '../records/records';
import type { Connection } from './connection';
import type { StreamRule } from './family';

export class Streams {
	readonly connections = new Set<Connection>();
	private rules: Readonly<Record<string, StreamRule>> = {};

	constructor(private readonly records: () => Records) {}

	setRules(rules: Readonly<Record<string, StreamRule>>): void {
		this.rules = rules;
	}

	publish(stream: string, key: string, ...args: unknown[]): void {
		this.publishFor(stream, key, () => args);
	}

	/**
	 * An event that reads differently for each person. The right to listen is tested anew with every event:
	 * people leave rooms and lose roles.
	 */
	publishFor(stream: string, key: string, argsFor: (person: Person | null) => unknown[]): void {
		for (const connection of this.connections) {
			if (!connection.listensTo(stream, key)) continue;
			if (!this.rules[stream]?.allows(key, connection.person, this.records())) continue;
			connection.sendEvent(stream, { eventName: key, args: argsFor(connection.person) });
		}
	}

	/** An event of one person's own stream, such as "notification" or "subscriptions-changed". */
	publishToPerson(personId: string, event: string, ...args: unknown[]): void {
		this.publish('stream-notify-user', `${personId}/${event}`, ...args);
	}

	connectionsOf(personId: string): Connection[] {
		return [...this.connections].filter(connection => connection.person?._id === personId);
	}
}
