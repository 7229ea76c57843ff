import { sxDiag } from '@/lib/log';

export interface Logger {
	debug(...values: unknown[]): void;
	info(...values: unknown[]): void;
	error(...values: unknown[]): void;
}

/** A connection that comes and goes is daily life and no crash to report, so all lines are diagnostics. */
const write = (...values: unknown[]) => sxDiag('sdk', values.map(reasonOf).join(' '));

export const defaultLogger: Logger = { debug: write, info: write, error: write };

/** What failed, in a few words. Never a whole record: a server's error may repeat what it was sent. */
export function reasonOf(value: unknown): string {
	if (typeof value !== 'object' || value === null) return String(value);
	const { message, reason, error, status } = value as Record<string, unknown>;
	return String(message ?? reason ?? error ?? status ?? 'unknown');
}
