/** The ways in which a login ends. */
import type { Person } from './people';
import type { Records } from './records';
import type { Session } from './sessions';

/** The person signs out: the connection may stay open, but nobody is signed in on it any more. */
export function signOut(records: Records, session: Session): void {
	records.sessions.end(session);
	for (const connection of records.streams.connections) {
		if (connection.session?.key !== session.key) continue;
		const { person } = connection;
		connection.person = null;
		connection.session = null;
		if (person) records.presence.refresh(person);
	}
}

/**
 * Ends the person's logins on every other device, or on all. Their connections close, and the clients learn
 * why when they come back with the old token.
 */
export function signOutElsewhere(records: Records, person: Person, except?: Session): void {
	const ended = new Set(records.sessions.endAll(person._id, except).map(session => session.key));
	for (const connection of records.streams.connectionsOf(person._id)) {
		if (connection.session && ended.has(connection.session.key)) connection.close();
	}
}

/** An administrator throws the person out: the clients are told so, whether they listen or not. */
export function forceSignOut(records: Records, person: Person): void {
	for (const connection of records.streams.connectionsOf(person._id)) {
		connection.sendEvent('stream-force_logout', { eventName: person._id, args: [true] });
	}
	for (const call of records.voiceCalls.of(person)) records.voiceCalls.end(call);
	signOutElsewhere(records, person);
}
