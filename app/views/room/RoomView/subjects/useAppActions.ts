import { ContainerTypes, triggerBlockAction } from '@/ui-kit/interactions';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';

/** What the user presses or chooses in a message that one of the workspace's apps has laid out. */
export function useAppActions({ workspace }: RoomScreen): RoomHandlers {
	return {
		blockAction: action =>
			triggerBlockAction({ ...action, container: { type: ContainerTypes.MESSAGE, id: action.mid } }, workspace)
	};
}
