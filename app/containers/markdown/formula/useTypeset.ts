import { useEffect, useState } from 'react';
import { type Formula, typesetFormula } from '@/platform/formula/typesetFormula';

interface Result {
	readonly formula?: Formula;
	readonly error?: string;
}

const MOST_KNOWN = 100;

/** The latest ones are there at once when their messages are drawn again, so that nothing moves. */
const known = new Map<string, Result>();

/** The formula as a picture, or what is wrong with it; neither while it is on its way. */
export function useTypeset(source: string): Result {
	const [result, setResult] = useState<Result & { readonly of: string }>();
	const shown = result?.of === source ? result : known.get(source);
	const isMissing = !shown;

	useEffect(() => {
		if (!isMissing) return;
		const leaving = new AbortController();
		const show = (found: Result) => {
			remember(source, found);
			setResult({ of: source, ...found });
		};
		typesetFormula(source, leaving.signal).then(
			formula => show({ formula }),
			error => show({ error: error instanceof Error ? error.message : String(error) })
		);
		return () => leaving.abort();
	}, [source, isMissing]);

	return shown ?? {};
}

function remember(source: string, result: Result): void {
	const [oldest] = known.keys();
	if (known.size >= MOST_KNOWN && oldest !== undefined) known.delete(oldest);
	known.set(source, result);
}
