/** Minutes and seconds, as players and recorders show them. There are no hours, however long it takes. */
export function formatTime(seconds: number): string {
	const whole = Math.floor(seconds);
	return [Math.floor(whole / 60), whole % 60].map(part => String(part).padStart(2, '0')).join(':');
}
