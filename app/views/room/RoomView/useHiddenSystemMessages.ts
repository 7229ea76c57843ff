import { useSetting } from '@/store/useSetting';
import type { Room } from './useRoom';

/** Always the same one, since the list asks the database anew for another one. */
const NONE: readonly string[] = [];

/** The types of system messages that the room hides: its own choice, or else the workspace's. */
export function useHiddenSystemMessages({ sysMes }: Room): readonly string[] {
	const general = useSetting('Hide_System_Messages');
	if (Array.isArray(sysMes)) return sysMes;
	return Array.isArray(general) ? general : NONE;
}
