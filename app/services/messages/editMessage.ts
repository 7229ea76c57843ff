import type { EncryptedContent } from '@/database/models/values';
import { Encryption } from '@/encryption/Encryption';
import i18n from '@/i18n';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { updateMessage } from '@/server/messages';
import { carriedOut } from '@/server/reply';

interface EditedMessage {
	readonly id: string;
	readonly rid: string;
	readonly msg?: string | null;
	readonly content?: EncryptedContent;
}

/** Sends the new text, encrypted where the room is. Rejects when the message stays as it was. */
export async function editMessage(message: EditedMessage): Promise<void> {
	const workspace = connectedWorkspace();
	const encrypted = await Encryption.encryptMessage(message, workspace);
	if (!encrypted) throw new Error('Failed to encrypt message');
	if (!(await carriedOut(updateMessage(encrypted, workspace)))) throw new Error(i18n.t('Request_failed'));
}
