import { formatTime } from '@/lib/formatTime';

/** Whole seconds as a clock shows them; the hours only when there are any. */
export function formatDuration(seconds: number): string {
	const hours = Math.floor(seconds / 3600);
	const rest = formatTime(seconds % 3600);
	return hours ? `${String(hours).padStart(2, '0')}:${rest}` : rest;
}
