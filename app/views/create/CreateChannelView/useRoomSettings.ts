import { useState } from 'react';
import { events, logEvent } from '@/lib/log';
import { usePermissions } from '@/services/workspace/usePermissions';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';

const PERMISSIONS = ['create-c', 'create-p'] as const;

/** Of which kind the new room is to be, and what the user may choose of that. */
export function useRoomSettings() {
	const [mayBePublic = false, mayBePrivate = false] = usePermissions(PERMISSIONS);
	const canEncrypt = useAppSelector(state => state.encryption.enabled);
	const isEncryptedByDefault = useSetting('E2E_Enabled_Default_PrivateRooms') ?? false;
	const [chosen, setChosen] = useState({
		type: true,
		readOnly: false,
		broadcast: false,
		encrypted: isEncryptedByDefault
	});
	// The right may go while the form is open. A room that the user saw as private isn't made public then, but refused.
	const [couldBePrivate, setCouldBePrivate] = useState(mayBePrivate);
	if (mayBePrivate && !couldBePrivate) setCouldBePrivate(true);
	const type = couldBePrivate && (chosen.type || !mayBePublic);
	const canChooseType = mayBePublic && (mayBePrivate || type);

	return {
		canChooseType,
		canEncrypt,
		settings: { ...chosen, type, encrypted: canEncrypt && type && chosen.encrypted },

		setType(isPrivate: boolean): void {
			logEvent(events.CR_TOGGLE_TYPE);
			setChosen({ ...chosen, type: isPrivate, encrypted: isPrivate && chosen.encrypted });
		},

		/** Where only some may write, the others can but read, until somebody decides otherwise. */
		setBroadcast(broadcast: boolean): void {
			logEvent(events.CR_TOGGLE_BROADCAST);
			setChosen({ ...chosen, broadcast, readOnly: broadcast || chosen.readOnly });
		},

		setReadOnly(readOnly: boolean): void {
			logEvent(events.CR_TOGGLE_READ_ONLY);
			setChosen({ ...chosen, readOnly });
		},

		setEncrypted(encrypted: boolean): void {
			logEvent(events.CR_TOGGLE_ENCRYPTED);
			setChosen({ ...chosen, encrypted });
		}
	};
}

export type RoomSettingsChoice = ReturnType<typeof useRoomSettings>;
