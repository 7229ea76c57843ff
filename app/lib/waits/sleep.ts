import { CalledOff } from './CalledOff';

/** Resolves after so many milliseconds, or rejects as soon as one of the signals is aborted. */
export function sleep(milliseconds: number, ...signals: readonly (AbortSignal | undefined)[]): Promise<void> {
	return new Promise((resolve, reject) => {
		const finish = (settle: () => void) => {
			clearTimeout(timer);
			for (const signal of signals) signal?.removeEventListener('abort', callOff);
			settle();
		};
		const callOff = () => finish(() => reject(new CalledOff()));
		const timer = setTimeout(finish, milliseconds, resolve);
		for (const signal of signals) signal?.addEventListener('abort', callOff);
		if (signals.some(signal => signal?.aborted)) callOff();
	});
}
