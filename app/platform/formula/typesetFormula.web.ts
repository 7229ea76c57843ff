/**
 * Formulas are set by a worker, so that the page goes on meanwhile: anybody may write one, and not even the limits of the
 * typesetter promise how long it takes. A worker that takes too long is ended.
 */
import type { Formula } from './typeset';
import type { Answer, Question } from './worker.web';

export type { Formula } from './typeset';

/** Milliseconds for one formula, on a slow machine too. The first one waits for the typesetter to load as well. */
const LONGEST = 5000;
const LONGEST_LOAD = 60_000;

interface Job {
	readonly source: string;
	resolve(formula: Formula): void;
	reject(error: Error): void;
}

/** The first one is in the worker. */
const jobs = new Set<Job>();
let worker: Worker | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** The formula as a picture. It rejects with what is wrong with the source. An aborted one may be left out. */
export async function typesetFormula(source: string, signal: AbortSignal): Promise<Formula> {
	if (typeof Worker !== 'function') return (await import('./typeset')).typeset(source);
	return new Promise((resolve, reject) => {
		if (signal.aborted) return;
		const job = { source, resolve, reject };
		jobs.add(job);
		signal.addEventListener('abort', () => isAtWork(job) || jobs.delete(job));
		if (isAtWork(job)) startNext();
	});
}

const isAtWork = (job: Job): boolean => jobs.values().next().value === job;

function startNext(): void {
	const [job] = jobs;
	if (!job) return;
	const isNew = !worker;
	worker ??= startWorker();
	worker.postMessage({ source: job.source } satisfies Question);
	timer = setTimeout(() => endWorker('Formula takes too long'), isNew ? LONGEST_LOAD : LONGEST);
}

function startWorker(): Worker {
	const started = new Worker(new URL('./worker.web', window.location.href));
	started.onmessage = ({ data }: MessageEvent<Answer>) => finish(data);
	started.onerror = ({ message }) => endWorker(message || 'Formulas are not available');
	return started;
}

function endWorker(error: string): void {
	worker?.terminate();
	worker = undefined;
	finish({ error });
}

function finish({ formula, error }: Answer): void {
	clearTimeout(timer);
	const [job] = jobs;
	if (job) {
		jobs.delete(job);
		if (formula) job.resolve(formula);
		else job.reject(new Error(error));
	}
	startNext();
}
