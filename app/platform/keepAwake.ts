import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

let requests = 0;

/** The screen stays on until the function that comes back is called. */
export function keepAwake(): () => void {
	requests += 1;
	const tag = `request ${requests}`;
	const taken = activateKeepAwakeAsync(tag);
	return () => {
		taken.then(() => deactivateKeepAwake(tag)).catch(() => {});
	};
}
