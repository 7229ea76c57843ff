import { formatTime } from '@/lib/formatTime';

/** As a clock shows it, from one time to another: "12:34", or "1:02:03". */
export function formatCallDuration(start: Date | string | number, end: Date | string | number): string {
	const seconds = Math.max(0, Math.floor((new Date(end).getTime() - new Date(start).getTime()) / 1000));
	const hours = Math.floor(seconds / 3600);
	const rest = formatTime(seconds % 3600);
	return hours ? `${hours}:${rest}` : rest;
}
