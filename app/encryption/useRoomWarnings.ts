/** The same warnings for what is on the screen, as the user's keys, the room's key and the workspace's settings change. */
import { useEffect, useState } from 'react';
import { Sdk } from '@/server/service';
import { useAppSelector } from '@/store/useAppSelector';
import { isE2EEDisabledEncryptedRoom, isMissingRoomE2EEKey } from './roomWarnings';

interface RoomWithKey {
	readonly rid: string;
	/** Nothing as long as the room's row isn't read. */
	readonly encrypted?: boolean | null;
	readonly E2EKey?: string | null;
	readonly e2eKeyId?: string | null;
}

/** The room's key has yet to come, or the user has yet to unlock theirs. */
export type EncryptionProblem = 'missing-key' | 'locked';

/**
 * When somebody encrypts a room, changes its key or creates one that is encrypted, the user's copy of the key comes a moment
 * later. Whoever has the room open goes on meanwhile: without this, what they are just writing would be taken from them.
 */
const KEY_ON_ITS_WAY = 5000;

export const useIsMissingRoomE2EEKey = (room: RoomWithKey): boolean => useEncryptionProblem(room) === 'missing-key';

/** Why nothing of an encrypted room can be read at the moment, if that is so. */
export function useEncryptionProblem(room: RoomWithKey): EncryptionProblem | undefined {
	const { rid, encrypted, e2eKeyId } = room;
	const problem = useAppSelector(({ encryption }) => problemOf(room, encryption.enabled));
	const isReadable = encrypted !== undefined && !problem;
	// Where there has never been a key there is nothing that it would open.
	const opened = { rid, isReadable: isReadable || (problem === 'missing-key' && !e2eKeyId) };
	const [before, setBefore] = useState(opened);
	const isOnItsWay = problem === 'missing-key' && before.isReadable;
	if (before.rid !== rid) setBefore(opened);
	else if (!isOnItsWay && before.isReadable !== isReadable) setBefore({ rid, isReadable });

	useEffect(() => {
		if (!isOnItsWay) return;
		const timer = setTimeout(setBefore, KEY_ON_ITS_WAY, { rid, isReadable: false });
		return () => clearTimeout(timer);
	}, [isOnItsWay, rid]);
	return isOnItsWay ? undefined : problem;
}

function problemOf({ encrypted, E2EKey }: RoomWithKey, encryptionEnabled: boolean): EncryptionProblem | undefined {
	if (isMissingRoomE2EEKey({ encryptionEnabled, roomEncrypted: encrypted, E2EKey }, Sdk)) return 'missing-key';
	return isE2EEDisabledEncryptedRoom({ encryptionEnabled, roomEncrypted: encrypted }, Sdk) ? 'locked' : undefined;
}
