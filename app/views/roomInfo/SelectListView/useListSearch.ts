import { useRef, useState } from 'react';
import log from '@/lib/log';
import type { SelectListItem, SelectListViewParams } from '../params';

/** What the caller finds for the text typed last. Nothing until something has been typed. */
export function useListSearch(onSearch: SelectListViewParams['onSearch']) {
	const [found, setFound] = useState<readonly SelectListItem[]>();
	const latest = useRef(0);

	async function search(text: string): Promise<void> {
		latest.current += 1;
		const run = latest.current;
		try {
			const rows = (await onSearch?.(text)) ?? [];
			if (run === latest.current) setFound(rows);
		} catch (error) {
			log(error);
		}
	}

	return { found, search };
}
