/** The same warnings for what is on the screen, as the user's keys, the room's key and the workspace's settings change. */
import { useAppSelector } from '@/store/useAppSelector';
import { isE2EEDisabledEncryptedRoom, isMissingRoomE2EEKey } from './roomWarnings';

interface RoomWithKey {
	readonly encrypted?: boolean | null;
	readonly E2EKey?: string | null;
}

/** The room's key has yet to come, or the user has yet to unlock theirs. */
export type EncryptionProblem = 'missing-key' | 'locked';

export const useIsMissingRoomE2EEKey = ({ encrypted, E2EKey }: RoomWithKey): boolean =>
	useAppSelector(({ encryption }) =>
		isMissingRoomE2EEKey({ encryptionEnabled: encryption.enabled, roomEncrypted: encrypted, E2EKey })
	);

/** Why nothing of an encrypted room can be read at the moment, if that is so. */
export function useEncryptionProblem(room: RoomWithKey): EncryptionProblem | undefined {
	const isMissingKey = useIsMissingRoomE2EEKey(room);
	const isLocked = useAppSelector(({ encryption }) =>
		isE2EEDisabledEncryptedRoom({ encryptionEnabled: encryption.enabled, roomEncrypted: room.encrypted })
	);
	if (isMissingKey) return 'missing-key';
	return isLocked ? 'locked' : undefined;
}
