import { useEffect, useMemo, useState } from 'react';
import log from '@/lib/log';
import type { Formula } from './typeset';

type Typeset = (source: string) => Formula;

let loaded: Typeset | undefined;

/** The formula as a picture, or what is wrong with it; neither while the typesetter is on its way. */
export function useTypeset(source: string): { formula?: Formula; error?: string } {
	const [typeset, setTypeset] = useState(() => loaded);
	const [loadError, setLoadError] = useState<string>();

	useEffect(() => {
		if (typeset) return;
		import('./typeset').then(
			module => {
				loaded = module.typeset;
				setTypeset(() => loaded);
			},
			error => {
				log(error);
				setLoadError(String(error));
			}
		);
	}, [typeset]);

	return useMemo(() => {
		if (!typeset) return { error: loadError };
		try {
			return { formula: typeset(source) };
		} catch (error) {
			return { error: error instanceof Error ? error.message : String(error) };
		}
	}, [typeset, source, loadError]);
}
