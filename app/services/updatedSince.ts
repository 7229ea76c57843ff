/**
 * The newest time among the rows, as the server takes it to send only later changes; null when no row has one. It is
 * the server's own time, so a wrong clock on this device loses nothing.
 */
export function getUpdatedSince(rows: readonly { readonly _updatedAt?: Date | null }[]): string | null {
	const times = rows.map(({ _updatedAt }) => _updatedAt?.getTime() ?? Number.NaN).filter(time => !Number.isNaN(time));
	return times.length ? new Date(times.reduce((newest, time) => Math.max(newest, time))).toISOString() : null;
}
