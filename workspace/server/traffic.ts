/**
 * What a test sees of the calls that arrive, and how it makes the network bad: slow, cut off in the middle
 * of a call, or with too many calls in a row refused.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { Refusal } from './refusal';

interface RecordedCall {
	kind: 'rest' | 'method' | 'subscription';
	/** "users.info", "UserPresence:away", "stream-notify-all"; any other path as it stands, "/api/info". */
	name: string;
	/** The query or body of a REST call, else the list of parameters. */
	given: unknown;
	/** The request's headers, for a realtime call those of its connection. */
	headers: Readonly<Record<string, string | string[] | undefined>>;
	/** The id of a person, once they have signed in. */
	caller?: string;
}

export interface RateLimit {
	calls: number;
	seconds: number;
}

interface Hold {
	readonly name: string;
	readonly released: Promise<void>;
}

type Disturbance = 'none' | 'cut-off' | 'hung-up';

export class Traffic {
	readonly calls: RecordedCall[] = [];
	private readonly cutOffs: { name: string; how: Disturbance }[] = [];
	private readonly holds: Hold[] = [];
	private readonly lateAnswers: Hold[] = [];
	private readonly refusals: { name: string; refusal: Refusal }[] = [];
	/** The times of the calls that the rate limits have let pass, which count for each person. */
	private readonly accepted = new Map<string, number[]>();

	constructor(
		/** Milliseconds that every answer takes longer. */
		public latency = 0,
		public rateLimits: Readonly<Record<string, RateLimit>> = {}
	) {}

	named(name: string): RecordedCall[] {
		return this.calls.filter(call => call.name === name);
	}

	/** Closes the connection under the next call of this name, after the call has done its work. */
	cutOffNext(name: string): void {
		this.cutOffs.push({ name, how: 'cut-off' });
	}

	/** The same before the first byte of the answer: a browser then makes the request a second time by itself. */
	hangUpOnNext(name: string): void {
		this.cutOffs.push({ name, how: 'hung-up' });
	}

	/** Lets the next call of this name wait, before it does anything, until the returned function runs. */
	holdNext(name: string): () => void {
		return holdIn(this.holds, name);
	}

	/** Lets the answer to the next call of this name wait until the returned function runs. It is then as old as the wait. */
	holdNextAnswer(name: string): () => void {
		return holdIn(this.lateAnswers, name);
	}

	refuseNext(name: string, refusal: Refusal): void {
		this.refusals.push({ name, refusal });
	}

	async arrived(call: RecordedCall): Promise<Disturbance> {
		const limit = this.rateLimits[call.name];
		this.calls.push(call);
		if (this.latency) await wait(this.latency);
		await takeNext(this.holds, call)?.released;
		if (limit) this.checkRate(call, limit);
		const refused = takeNext(this.refusals, call);
		if (refused) throw refused.refusal;
		return takeNext(this.cutOffs, call)?.how ?? 'none';
	}

	async answered(name: string): Promise<void> {
		await takeNext(this.lateAnswers, { name })?.released;
	}

	private checkRate({ name, caller }: RecordedCall, { calls, seconds }: RateLimit): void {
		const kind = `${name} ${caller}`;
		const now = Date.now();
		const recent = (this.accepted.get(kind) ?? []).filter(time => time > now - seconds * 1000);
		const [oldest] = recent;
		if (oldest !== undefined && recent.length >= calls) {
			const left = Math.ceil((oldest + seconds * 1000 - now) / 1000);
			throw new Refusal(
				'error-too-many-requests',
				`Error, too many requests. Please slow down. You must wait ${left} seconds before trying this endpoint again.`,
				429,
				{ timeToReset: left * 1000, seconds: left }
			);
		}
		this.accepted.set(kind, [...recent, now]);
	}
}

function holdIn(holds: Hold[], name: string): () => void {
	let release = () => {};
	const released = new Promise<void>(resolve => {
		release = resolve;
	});
	holds.push({ name, released });
	return release;
}

/** The oldest disturbance that waits for a call of this name, with whatever ids behind it. It counts once. */
function takeNext<Entry extends { name: string }>(
	entries: Entry[],
	{ name }: Pick<RecordedCall, 'name'>
): Entry | undefined {
	const place = entries.findIndex(entry => name === entry.name || name.startsWith(`${entry.name}/`));
	return place < 0 ? undefined : entries.splice(place, 1)[0];
}
