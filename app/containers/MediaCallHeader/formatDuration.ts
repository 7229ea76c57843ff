/** Whole seconds as a clock shows them; the hours only when there are any. */
export function formatDuration(seconds: number): string {
	const hours = Math.floor(seconds / 3600);
	const parts = [Math.floor((seconds % 3600) / 60), seconds % 60];
	return (hours > 0 ? [hours, ...parts] : parts).map(part => String(part).padStart(2, '0')).join(':');
}
