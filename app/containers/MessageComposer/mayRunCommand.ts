import { isRoomEncrypted } from '@/encryption/encryptedRooms';
import { confirmed, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/**
 * The workspace runs the commands, and has to read for that what stands behind them: in an encrypted room the user decides
 * whether it may. People and rooms that a command names are none of the room's secrets.
 */
export async function mayRunCommand(parameters: string, rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
	const hasWords = parameters.split(/\s+/).some(word => /^[^@#]/.test(word));
	try {
		if (!hasWords || !(await isRoomEncrypted(rid, workspace))) return true;
	} catch (error) {
		tellFailure(error);
		return false;
	}
	return confirmed({
		title: i18n.t('Command_not_encrypted'),
		message: i18n.t('Command_not_encrypted_description'),
		confirmationText: i18n.t('Send_unencrypted')
	});
}
