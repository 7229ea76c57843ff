import { create } from 'zustand';
import type { ClientMediaCall } from './session/ClientMediaCall';

/** Who rings at the moment, the first one first. Answer or refuse by the call's id, with `mediaSessionInstance`. */
export const useRingingCalls = create<{ readonly calls: readonly ClientMediaCall[] }>(() => ({ calls: [] }));

export function addRingingCall(call: ClientMediaCall): void {
	useRingingCalls.setState(({ calls }) => ({ calls: [...calls, call] }));
}

export function removeRingingCall(call: ClientMediaCall): void {
	useRingingCalls.setState(({ calls }) => ({ calls: calls.filter(one => one !== call) }));
}
