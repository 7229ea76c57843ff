/** In milliseconds, and 0 for a time that can't be read. */
export const toTime = (time: Date | string | number | null | undefined): number =>
	(time && new Date(time).getTime()) || 0;

/** When the latest of the records has changed, by the workspace's own clock; null when none of them says. */
export function latestChange(records: readonly { readonly _updatedAt?: Date | string | number }[]): Date | null {
	const latest = records.reduce((time, { _updatedAt }) => Math.max(time, toTime(_updatedAt)), 0);
	return latest ? new Date(latest) : null;
}

/** When the message was written. */
export const timeOf = (message: { readonly ts?: Date | string | number } | undefined): number => toTime(message?.ts);
