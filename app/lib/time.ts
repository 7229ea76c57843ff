/** In milliseconds, and 0 for a time that can't be read. */
export const toTime = (time: Date | string | number | null | undefined): number =>
	(time && new Date(time).getTime()) || 0;

export const timeOf = (message: { readonly ts?: Date | string | number } | undefined): number => toTime(message?.ts);
