/**
 * The conferences of the workspace: who has begun one, who is in it, and what has become of it. A conversation of two rings;
 * in any other room people just come in.
 */
// Not the page's timers: tests run this server inside a page, and may hold its clock.
import { clearTimeout, setTimeout } from 'node:timers';
import { notAllowed, Refusal } from '../server/refusal';
import type { Streams } from '../server/streams';
import { randomId } from './ids';
import type { Author } from './messages';
import type { Person } from './people';
import { authorOf, type Room } from './rooms';

/** As clients know them. */
export const CallStatus = { ringing: 0, started: 1, expired: 2, ended: 3, declined: 4 } as const;

export interface Conference {
	readonly _id: string;
	readonly rid: string;
	readonly type: 'direct' | 'videoconference';
	readonly createdBy: Author;
	readonly createdAt: Date;
	readonly providerName: string;
	status: (typeof CallStatus)[keyof typeof CallStatus];
	/** Everybody who has come so far. */
	users: Author[];
	/** The last one has left, and may come back for a moment. */
	ending?: boolean;
	endedAt?: Date;
}

/** Somebody's way into the conference. Its page knows them by the ticket. */
export interface Visit {
	readonly ticket: string;
	readonly name: string;
	/** None for a guest from outside. */
	readonly person?: Person;
	readonly conference: Conference;
	/** What the page hasn't heard yet, while it is open. */
	news?: object[];
	/** Ends the wait for the next news. */
	wake?: () => void;
	limit?: NodeJS.Timeout;
}

/** What keeps conferences from taking place, by the code that clients know. */
export type NoProvider =
	'video-conf-provider-not-configured' | 'no-active-video-conf-provider' | 'no-videoconf-provider-app';

/** How long a conference may stay as it is, in milliseconds: unanswered, empty from the start, left by all, out of reach. */
const LIMITS = { ringing: 45_000, unvisited: 60_000, left: 3000, silent: 15_000 };

export class Conferences {
	readonly limits = { ...LIMITS };
	/** Clients open the pages of "jitsi" inside themselves. */
	providerName = 'jitsi';
	private readonly byId = new Map<string, Conference>();
	private readonly visits = new Map<string, Visit>();
	private readonly timers = new Map<Conference, NodeJS.Timeout>();

	constructor(
		private readonly streams: Streams,
		/** Why nobody can begin a conference. */
		public noProvider?: NoProvider
	) {}

	/** Refuses one that nobody has begun. */
	find(id: string): Conference {
		const conference = this.byId.get(id);
		if (!conference) throw new Refusal('invalid-params', 'There is no such conference');
		return conference;
	}

	start(room: Room, person: Person, callee?: Person): Conference {
		const conference: Conference = {
			_id: randomId(),
			rid: room._id,
			type: callee ? 'direct' : 'videoconference',
			createdBy: authorOf(person),
			createdAt: new Date(),
			providerName: this.providerName,
			status: callee ? CallStatus.ringing : CallStatus.started,
			users: []
		};
		this.byId.set(conference._id, conference);
		if (callee) this.endAfter(conference, this.limits.ringing, CallStatus.expired);
		else this.endAfter(conference, this.limits.unvisited);
		return conference;
	}

	/** Lets somebody in, whose page then names the ticket. */
	join(conference: Conference, person: Person): Visit {
		if (conference.endedAt) throw new Refusal('error-conference-ended', 'This call has ended');
		const isCallee = person._id !== conference.createdBy._id;
		if (conference.status === CallStatus.ringing && isCallee) {
			conference.status = CallStatus.started;
			this.endAfter(conference, this.limits.unvisited);
			const params = { callId: conference._id, rid: conference.rid, uid: person._id };
			this.streams.publishToPerson(conference.createdBy._id, 'video-conference', { action: 'join', params });
		}
		if (!conference.users.some(({ _id }) => _id === person._id)) conference.users.push(authorOf(person));
		this.tell(conference);
		return this.admit(conference, person.name, person);
	}

	admit(conference: Conference, name: string, person?: Person): Visit {
		const visit: Visit = { ticket: randomId(43), name, person, conference };
		this.visits.set(visit.ticket, visit);
		return visit;
	}

	/** Only who has begun it, and only while nobody else has come. */
	cancel(conference: Conference, person: Person): void {
		if (conference.endedAt) return;
		const isAlone = conference.users.every(({ _id }) => _id === person._id);
		if (conference.createdBy._id !== person._id || !isAlone) throw notAllowed();
		this.end(conference, CallStatus.declined);
	}

	end(conference: Conference, status: Conference['status'] = CallStatus.ended): void {
		clearTimeout(this.timers.get(conference));
		this.timers.delete(conference);
		if (conference.endedAt) return;
		conference.ending = undefined;
		conference.endedAt = new Date();
		conference.status = status;
		for (const visit of this.visitsOf(conference)) {
			this.send(visit, { type: 'over' });
			this.visits.delete(visit.ticket);
		}
		this.tell(conference);
	}

	visit(ticket: string): Visit {
		const visit = this.visits.get(ticket);
		if (!visit) throw new Refusal('error-conference-ended', 'This call has ended', 403);
		return visit;
	}

	/** The visit's page has opened, for the first time or anew. */
	enter(visit: Visit): Visit[] {
		const { conference } = visit;
		this.leave(visit);
		// Who rings waits inside.
		if (conference.status !== CallStatus.ringing) clearTimeout(this.timers.get(conference));
		if (conference.ending) {
			conference.ending = undefined;
			this.tell(conference);
		}
		visit.news = [];
		this.keepAlive(visit);
		return this.present(conference).filter(one => one !== visit);
	}

	leave(visit: Visit): void {
		const { conference } = visit;
		clearTimeout(visit.limit);
		if (!visit.news) return;
		visit.news = undefined;
		visit.wake?.();
		for (const other of this.present(conference)) this.send(other, { type: 'left', from: idOf(visit) });
		if (conference.endedAt || this.present(conference).length) return;
		conference.ending = true;
		this.endAfter(conference, this.limits.left);
		this.tell(conference);
	}

	present(conference: Conference): Visit[] {
		return this.visitsOf(conference).filter(({ news }) => news);
	}

	send(visit: Visit, news: object): void {
		visit.news?.push(news);
		visit.wake?.();
	}

	/** Resolves with what is new for the page, or with nothing after a while. */
	async nextNews(visit: Visit): Promise<object[]> {
		this.keepAlive(visit);
		if (!visit.news?.length) {
			await new Promise<void>(resolve => {
				const timer = setTimeout(resolve, this.limits.silent / 3);
				visit.wake = () => {
					clearTimeout(timer);
					resolve();
				};
			});
		}
		return visit.news?.splice(0) ?? [];
	}

	stop(): void {
		for (const timer of this.timers.values()) clearTimeout(timer);
		for (const { limit, wake } of this.visits.values()) {
			clearTimeout(limit);
			wake?.();
		}
	}

	private visitsOf(conference: Conference): Visit[] {
		return [...this.visits.values()].filter(visit => visit.conference === conference);
	}

	/** A page that asks no more has gone without a word. */
	private keepAlive(visit: Visit): void {
		clearTimeout(visit.limit);
		visit.limit = setTimeout(() => this.leave(visit), this.limits.silent);
		visit.limit.unref();
	}

	private endAfter(conference: Conference, time: number, status?: Conference['status']): void {
		clearTimeout(this.timers.get(conference));
		const timer = setTimeout(() => this.end(conference, status), time);
		timer.unref();
		this.timers.set(conference, timer);
	}

	/** Clients that show the room ask again what it has come to. */
	private tell({ _id, rid }: Conference): void {
		this.streams.publish('stream-notify-room', `${rid}/videoconf`, _id);
	}
}

/** What others may know a visit by: the ticket itself lets people in. */
export const idOf = ({ ticket }: Visit): string => ticket.slice(0, 8);
