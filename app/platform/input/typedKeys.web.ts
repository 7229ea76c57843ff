import type { KeyboardEvent } from 'react';

/** Props for a view that takes typed keys while the focus is in it. */
export function takeTypedKeys(take: (key: string) => void): object {
	return {
		onKeyDown({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) {
			if (!ctrlKey && !metaKey && !altKey) take(key);
		}
	};
}
