/*
 * Supplies the reading and listening half of a key-value store around the `read` function it is
 * given. A store adds its own writing members and calls `notify` once a change is made, so that
 * listeners who read the key find the new state.
 */
import type { KeyValueStore } from './secureKeyValueTypes';

export type Value = string | boolean | number;

type SharedMembers = 'getString' | 'getBoolean' | 'getNumber' | 'contains' | 'addOnValueChangedListener';

/** What the stores written here have in common, and the function by which a store tells of a change. */
export function sharedMembers(read: (key: string) => Value | undefined): {
	members: Pick<KeyValueStore, SharedMembers>;
	notify: (key: string) => void;
} {
	const listeners = new Set<(key: string) => void>();
	return {
		members: {
			// A value of another type counts as absent: after `set('n', 1)`, `getString('n')`
			// gives undefined although `contains('n')` is true.
			getString: key => {
				const value = read(key);
				return typeof value === 'string' ? value : undefined;
			},
			getBoolean: key => {
				const value = read(key);
				return typeof value === 'boolean' ? value : undefined;
			},
			getNumber: key => {
				const value = read(key);
				return typeof value === 'number' ? value : undefined;
			},
			contains: key => read(key) !== undefined,
			addOnValueChangedListener: listener => {
				listeners.add(listener);
				return () => void listeners.delete(listener);
			}
		},
		notify: key => {
			// The copy fixes who is told in this round, even if a listener adds or removes one
			// meanwhile.
			for (const listener of [...listeners]) listener(key);
		}
	};
}
