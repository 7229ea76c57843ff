import { useEffect, useLayoutEffect, useState } from 'react';
import log from '@/lib/log';
import { takeTurn } from './takeTurn';
import type { Formula } from './typeset';

type Typeset = (source: string) => Formula;

interface Result {
	readonly formula?: Formula;
	readonly error?: string;
}

let loaded: Typeset | undefined;

/** The formula as a picture, or what is wrong with it; neither while it is on its way. */
export function useTypeset(source: string): Result {
	const [typeset, setTypeset] = useState(() => loaded);
	const [result, setResult] = useState<Result & { readonly of: string }>();

	useEffect(() => {
		if (typeset) return;
		import('./typeset').then(
			module => {
				loaded = module.typeset;
				setTypeset(() => loaded);
			},
			error => {
				log(error);
				setResult({ of: source, error: String(error) });
			}
		);
	}, [typeset, source]);

	// Before the page is drawn, so that most formulas are there at first sight.
	useLayoutEffect(
		() => (typeset ? takeTurn(() => setResult({ of: source, ...resultOf(typeset, source) })) : undefined),
		[typeset, source]
	);

	return result?.of === source ? result : {};
}

function resultOf(typeset: Typeset, source: string): Result {
	try {
		return { formula: typeset(source) };
	} catch (error) {
		return { error: error instanceof Error ? error.message : String(error) };
	}
}
