/** As a clock shows it, from one time to another: "12:34", or "1:02:03". */
export function formatCallDuration(start: Date | string | number, end: Date | string | number): string {
	const seconds = Math.max(0, Math.floor((new Date(end).getTime() - new Date(start).getTime()) / 1000));
	const hours = Math.floor(seconds / 3600);
	const parts = [Math.floor((seconds % 3600) / 60), seconds % 60].map(part => String(part).padStart(2, '0'));
	return [...(hours ? [hours] : []), ...parts].join(':');
}
