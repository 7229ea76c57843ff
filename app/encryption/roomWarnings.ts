/** Why a user can't read an encrypted room. */
import { Sdk } from '@/server/service';
import { store } from '@/store/holder';

interface RoomEncryption {
	/** Whether the user has unlocked their own keys. */
	readonly encryptionEnabled: boolean;
	readonly roomEncrypted?: boolean | null;
	readonly E2EKey?: string | null;
}

export const hasE2EEWarning = (room: RoomEncryption): boolean =>
	isMissingRoomE2EEKey(room) || isE2EEDisabledEncryptedRoom(room);

export const isE2EEDisabledEncryptedRoom = ({
	encryptionEnabled,
	roomEncrypted
}: Pick<RoomEncryption, 'encryptionEnabled' | 'roomEncrypted'>): boolean =>
	tellsOfWarnings() && Boolean(roomEncrypted) && !encryptionEnabled;

export const isMissingRoomE2EEKey = ({ encryptionEnabled, roomEncrypted, E2EKey }: RoomEncryption): boolean =>
	tellsOfWarnings() && Boolean(roomEncrypted) && encryptionEnabled && !E2EKey;

function tellsOfWarnings(): boolean {
	// Until the settings have come, encryption may well be on.
	return store.getState().settings.E2E_Enable !== false && Sdk.isAtLeast('6.10.0');
}
