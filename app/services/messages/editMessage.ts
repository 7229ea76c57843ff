import { getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import { Encryption } from '@/encryption/Encryption';
import i18n from '@/i18n';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { updateMessage } from '@/server/messages';
import { carriedOut } from '@/server/reply';

interface EditedMessage {
	readonly id: string;
	readonly rid: string;
	readonly msg?: string | null;
}

/** Sends the new text, encrypted where the room is. Rejects when the message stays as it was. */
export async function editMessage(message: EditedMessage): Promise<void> {
	const workspace = connectedWorkspace();
	const { id, rid } = message;
	const inRoom = await getMessageById(id, null, workspace.database);
	const stored = inRoom ?? (await getThreadMessageById(id, workspace.database));
	const encrypted = await Encryption.encryptMessage({ id, rid, msg: message.msg }, workspace, stored?.content);
	if (!encrypted) throw new Error('Failed to encrypt message');
	if (!(await carriedOut(updateMessage(encrypted, workspace)))) throw new Error(i18n.t('Request_failed'));
}
