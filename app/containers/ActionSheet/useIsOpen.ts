import { useCallback, useEffect, useRef } from 'react';

/** For the content of a sheet that has waited for something: only as long as it is there may it close the sheet. */
export function useIsOpen(): () => boolean {
	const isThere = useRef(true);
	useEffect(() => {
		isThere.current = true;
		return () => {
			isThere.current = false;
		};
	}, []);
	return useCallback(() => isThere.current, []);
}
