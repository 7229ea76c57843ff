import type { Person } from '../records/people';
import type { Session } from '../records/sessions';
import { toEjson } from './ejson';

/** One realtime connection: who has signed in on it and which events it listens to. */
export class Connection {
	person: Person | null = null;
	session: Session | null = null;
	/** The client is in the background. */
	away = false;
	/** Stream name and event key by subscription id. */
	readonly subscriptions = new Map<string, { stream: string; key: string }>();
	/** The people whose presence it follows. */
	readonly followed = new Set<string>();

	constructor(
		readonly headers: Readonly<Record<string, string | string[] | undefined>>,
		private readonly write: (text: string) => void,
		readonly close: () => void
	) {}

	send(frame: Record<string, unknown>): void {
		this.write(JSON.stringify(toEjson(frame)));
	}

	sendEvent(stream: string, fields: Record<string, unknown>): void {
		this.send({ msg: 'changed', collection: stream, id: 'id', fields });
	}

	listensTo(stream: string, key: string): boolean {
		for (const one of this.subscriptions.values()) {
			if (one.stream === stream && one.key === key) return true;
		}
		return false;
	}
}
