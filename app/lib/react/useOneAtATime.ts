import { useCallback, useRef, useState } from 'react';

/** For what a form sends: whoever presses again meanwhile, or uses the keyboard as well, doesn't send it twice. */
export function useOneAtATime() {
	const [isBusy, setBusy] = useState(false);
	const isRunning = useRef(false);

	const run = useCallback(async (work: () => Promise<void>): Promise<void> => {
		if (isRunning.current) return;
		isRunning.current = true;
		setBusy(true);
		try {
			await work();
		} finally {
			isRunning.current = false;
			setBusy(false);
		}
	}, []);

	return { isBusy, run };
}
