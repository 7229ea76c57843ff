/** Why a user can't read an encrypted room. */
import type { RoomFields } from '@/database/models/workspace/Subscription';
import type { ServerCalls } from '@/server/serverCalls';

interface RoomEncryption {
	/** Whether the user has unlocked their own keys. */
	readonly encryptionEnabled: boolean;
	readonly roomEncrypted?: boolean | null;
	readonly E2EKey?: string | null;
}

export const hasE2EEWarning = (room: RoomEncryption, workspace: ServerCalls): boolean =>
	isMissingRoomE2EEKey(room, workspace) || isE2EEDisabledEncryptedRoom(room, workspace);

/** The same for work of its own, which is about a stored room. */
export const isUnreadable = (
	{ encrypted, E2EKey }: RoomFields<'encrypted' | 'E2EKey'>,
	workspace: ServerCalls
): boolean => hasE2EEWarning({ encryptionEnabled: workspace.isUnlocked, roomEncrypted: encrypted, E2EKey }, workspace);

export const isE2EEDisabledEncryptedRoom = (
	{ encryptionEnabled, roomEncrypted }: Omit<RoomEncryption, 'E2EKey'>,
	workspace: ServerCalls
): boolean => tellsOfWarnings(workspace) && Boolean(roomEncrypted) && !encryptionEnabled;

export const isMissingRoomE2EEKey = (
	{ encryptionEnabled, roomEncrypted, E2EKey }: RoomEncryption,
	workspace: ServerCalls
): boolean => tellsOfWarnings(workspace) && Boolean(roomEncrypted) && encryptionEnabled && !E2EKey;

/** Until the settings have come, encryption may well be on. */
const tellsOfWarnings = (workspace: ServerCalls): boolean =>
	workspace.settings.E2E_Enable !== false && workspace.isAtLeast('6.10.0');
