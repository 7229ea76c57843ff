import { useDebounce } from './debounce';

/** In milliseconds. */
const OPENING = 1000;

/** For what opens another screen: further taps count for nothing until that is there. */
export const useOpenOnce = <Parameters extends unknown[]>(open: (...parameters: Parameters) => unknown) =>
	useDebounce(open, OPENING, { leading: true, trailing: false });
