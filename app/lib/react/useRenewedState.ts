import { useCallback, useState } from 'react';

/** State that begins anew with `first` when `source` changes. Whoever holds the function that sets it can go on using it. */
export function useRenewedState<Value>(first: Value, source: unknown): [Value, (value: Value) => void] {
	const [held, hold] = useState({ source, value: first });
	const isOld = held.source !== source;
	if (isOld) hold({ source, value: first });
	const set = useCallback((value: Value) => hold(now => ({ ...now, value })), []);
	return [isOld ? first : held.value, set];
}
