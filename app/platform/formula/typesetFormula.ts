import { takeTurn } from './takeTurn';
import type { Formula } from './typeset';

export type { Formula } from './typeset';

/** The formula as a picture. It rejects with what is wrong with the source. An aborted one may be left out. */
export async function typesetFormula(source: string, signal: AbortSignal): Promise<Formula> {
	const { typeset } = await import('./typeset');
	return new Promise((resolve, reject) => {
		if (signal.aborted) return;
		const drop = takeTurn(() => {
			signal.removeEventListener('abort', drop);
			try {
				resolve(typeset(source));
			} catch (error) {
				reject(error);
			}
		});
		signal.addEventListener('abort', drop);
	});
}
