/** Console output of a released app shows to anybody who connects a cable what people do and write. */
const SILENCED = ['log', 'time', 'timeLog', 'timeEnd', 'warn', 'count', 'countReset', 'error', 'info'] as const;
const TIMING = ['time', 'timeLog', 'timeEnd', 'count', 'countReset'] as const;

export function silenceConsole(): void {
	for (const name of SILENCED) console[name] = () => {};
}

export function muteConsoleTiming(): void {
	for (const name of TIMING) console[name] = () => {};
}
